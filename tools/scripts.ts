import { readFile } from 'node:fs/promises';
import { type BuildOptions, build, type Plugin } from 'esbuild';
import type { Manifest } from '../game/bundles/manifest';
import { cache, root } from './paths';

/**
 * The page loads engine, game and connector as scripts of their own. What one of them takes from another is
 * read from the page's global at run time and never copied into a second bundle.
 */
const PAGE_GLOBALS: Record<string, string> = {
  '#engine': 'engineLibrary',
  '#game': 'vandrel',
};

export const SCRIPTS = {
  engine: 'engine/page.ts',
  foundation: 'game/boot/foundation.ts',
  game: 'game/boot/main.ts',
  connector: 'connector/page.ts',
} as const;

export type ScriptName = keyof typeof SCRIPTS;

/** The same, with what only other platforms need: the app's player loads none of that. */
export const PORTAL_SCRIPTS: Record<ScriptName, string> = {
  ...SCRIPTS,
  game: 'game/boot/portalMain.ts',
  connector: 'connector/portalPage.ts',
};

const pageGlobals: Plugin = {
  name: 'page-globals',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^#(engine|game)$/ }, ({ path }) => ({ path, namespace: 'page-global' }));
    // Every module that imports it copies the own members of what it gets, and reads the others through the
    // prototype. Copies of hundreds of members in hundreds of modules would be a third of the script's start.
    onLoad({ filter: /.*/, namespace: 'page-global' }, ({ path }) => ({
      contents: `module.exports = Object.create(globalThis.${PAGE_GLOBALS[path]});`,
    }));
  },
};

/** That of the packed resources, or a given one. */
const bringManifest = (given?: Manifest): Plugin => ({
  name: 'manifest',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^#manifest$/ }, ({ path }) => ({ path, namespace: 'packed' }));
    onLoad({ filter: /.*/, namespace: 'packed' }, async () => {
      const text = given ? JSON.stringify(given) : await readFile(`${cache}manifest.json`, 'utf8');
      // A browser reads a text in half the time that it takes to compile the same data as code.
      return { contents: `export default JSON.parse(${JSON.stringify(text)});` };
    });
  },
});

/**
 * Most functions of a script run while the game starts. Asked for by this line, browsers compile them on another thread
 * while the script is still coming, and not one by one when each is first called: a tenth of a slow phone's start.
 */
const COMPILE_WHILE_LOADING = '//# allFunctionsCalledOnLoad';

/** The page's global with what the game's first script hands to the second. */
const FOUNDATION = 'gameFoundation';

interface ScriptsOptions {
  minify?: boolean;
  sourcemap?: boolean;
  manifest?: Manifest;
}

export function scriptOptions(entry: string, minify: boolean): BuildOptions {
  return {
    absWorkingDir: root,
    entryPoints: [entry],
    bundle: true,
    write: false,
    format: 'iife',
    target: 'es2020',
    charset: 'utf8',
    // The notices of libraries stand in THIRD-PARTY.txt.
    legalComments: 'none',
    banner: { js: COMPILE_WHILE_LOADING },
    minify,
    sourcemap: minify ? false : 'inline',
    define: { 'process.env.NODE_ENV': minify ? '"production"' : '"development"' },
    plugins: [pageGlobals, bringManifest()],
    logLevel: 'silent',
  };
}

/** All scripts of the page, as their sources are now. */
export async function buildScripts(
  entries: Record<ScriptName, string>,
  { minify = false, sourcemap = !minify, manifest }: ScriptsOptions = {},
): Promise<Record<ScriptName, string>> {
  const optionsOf = (name: ScriptName): BuildOptions => ({
    ...scriptOptions(entries[name], minify),
    sourcemap: sourcemap && 'inline',
    plugins: [pageGlobals, bringManifest(manifest)],
  });
  const [engine, connector, game] = await Promise.all([
    buildText(optionsOf('engine')),
    buildText(optionsOf('connector')),
    buildGame(entries, optionsOf('game')),
  ]);
  return { engine, ...game, connector };
}

/**
 * Browsers compile each script on a thread of its own, and the start waits for the largest. So the game comes in two of
 * equal size. What both entries import, the earlier rooms, is split off into a module of its own. It becomes the first
 * script, and leaves on the page what the second takes of it.
 */
async function buildGame(
  { foundation, game }: Record<ScriptName, string>,
  options: BuildOptions,
): Promise<Record<'foundation' | 'game', string>> {
  const { outputFiles, metafile } = await build({
    ...options,
    entryPoints: { foundation, game },
    outdir: root,
    format: 'esm',
    splitting: true,
    chunkNames: 'shared',
    metafile: true,
  });
  const names = metafile!.outputs['shared.js']!.exports;
  const sharedGlobal: Plugin = {
    name: 'shared-global',
    setup({ onResolve, onLoad }) {
      onResolve({ filter: /^\.\/shared\.js$/ }, ({ path }) => ({ path, namespace: 'shared-global' }));
      onLoad({ filter: /.*/, namespace: 'shared-global' }, () => ({
        contents: `export const { ${names} } = ${FOUNDATION};`,
      }));
    },
  };
  const toScript = (name: string, own: BuildOptions) => {
    const contents = outputFiles!.find(({ path }) => path === `${root}${name}.js`)!.text;
    return buildText({ ...options, entryPoints: [], stdin: { contents }, ...own });
  };
  const [first, second] = await Promise.all([
    toScript('shared', { globalName: FOUNDATION }),
    toScript('game', { plugins: [sharedGlobal] }),
  ]);
  return { foundation: first, game: second };
}

/** The text of one script, with all that its entry imports. */
export function buildScript(entry: string, minify = false): Promise<string> {
  return buildText(scriptOptions(entry, minify));
}

export async function buildText(options: BuildOptions): Promise<string> {
  const { outputFiles } = await build({ ...options, write: false });
  return outputFiles![0]!.text;
}
