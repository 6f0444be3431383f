import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, type Plugin } from 'esbuild';
import { cache, root } from '../paths';
import { buildText, scriptOptions } from '../scripts';
import { hashOf, writeWhole } from './Products';

export interface ContentModule {
  /** Tells apart all versions of the module and of what it imports of the project. */
  hash: string;
  /** Gives the address of its code, for who runs it elsewhere. */
  save(): Promise<string>;
  /** Its default export. */
  load(): Promise<unknown>;
}

/**
 * A module of the content. It may import helpers from anywhere; each version gets a file of its own, since the runtime
 * goes on giving the first version of a file that changed.
 */
export async function findModule(file: string): Promise<ContentModule> {
  const { outputFiles } = await build({
    entryPoints: [file],
    absWorkingDir: root,
    bundle: true,
    packages: 'external',
    write: false,
    format: 'esm',
    platform: 'node',
    target: 'node20',
    logLevel: 'silent',
  });
  const code = outputFiles[0]!.text;
  const hash = hashOf(code);
  const save = async () => {
    const path = join(cache, 'modules', `${hash}.mjs`);
    if (!existsSync(path)) await writeWhole(path, code);
    return pathToFileURL(path).href;
  };
  return {
    hash,
    save,
    async load() {
      const module = (await import(await save())) as { default?: unknown };
      if (module.default === undefined) throw new Error('must have a default export');
      return module.default;
    },
  };
}

/** A module's default export as data. It is the caller's own: the packer completes what it reads. */
export async function readModule(file: string): Promise<unknown> {
  const module = await findModule(file);
  return JSON.parse(JSON.stringify(await module.load()));
}

/**
 * A bundle's plugin script. Its module exports `install` and `uninstall`; everything it imports of its own folder
 * is inside, engine and game are taken from the page.
 */
export function buildPlugin(name: string, file: string, minify: boolean): Promise<string> {
  const entry: Plugin = {
    name: 'plugin-entry',
    setup(build) {
      build.onResolve({ filter: /^bundle-plugin$/ }, () => ({ path: file, namespace: 'bundle-plugin' }));
      build.onLoad({ filter: /.*/, namespace: 'bundle-plugin' }, () => ({
        contents: pluginEntry(name, file),
        resolveDir: root,
        loader: 'js',
      }));
    },
  };
  const options = scriptOptions('bundle-plugin', minify);
  return buildText({ ...options, sourcemap: false, plugins: [entry, ...options.plugins!] });
}

/** `require` runs the module inside the body, while `vandrel` knows which plugin is being defined. */
function pluginEntry(name: string, file: string): string {
  return `vandrel.BundleLoader.definePlugin(${JSON.stringify(name)}, function (plugin) {
  plugin.register(require(${JSON.stringify(file)}));
});`;
}
