import { type BuildOptions, build, type Plugin } from 'esbuild';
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

export function pageGlobals(own?: string): Plugin {
  return {
    name: 'page-globals',
    setup(build) {
      build.onResolve({ filter: /^#(engine|game)$/ }, ({ path }) =>
        path === own ? undefined : { path, namespace: 'page-global' },
      );
      // Every module that imports it copies the own members of what it gets, and reads the others through the
      // prototype. Copies of hundreds of members in hundreds of modules would be a third of the script's start.
      build.onLoad({ filter: /.*/, namespace: 'page-global' }, ({ path }) => ({
        contents: `module.exports = Object.create(globalThis.${PAGE_GLOBALS[path]});`,
      }));
      build.onResolve({ filter: /^#manifest$/ }, () => ({ path: `${cache}manifest.json` }));
    },
  };
}

/**
 * Most functions of a script run while the game starts. Asked for by this line, browsers compile them on another thread
 * while the script is still coming, and not one by one when each is first called: a tenth of a slow phone's start.
 */
const COMPILE_WHILE_LOADING = '//# allFunctionsCalledOnLoad';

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
    plugins: [pageGlobals()],
    logLevel: 'silent',
  };
}

/** The text of one script, with all that its entry imports. */
export async function buildScript(entry: string, minify = false): Promise<string> {
  const { outputFiles } = await build(scriptOptions(entry, minify));
  return outputFiles![0]!.text;
}
