import type { Manifest, UrlItem } from '../game/bundles/manifest';
import type { StartFile } from '../page/html';

// Where one layout ends and the next begins (`modeForWidth`).
const UPRIGHT = '(max-aspect-ratio: 39/40)';
const WIDER = '(min-aspect-ratio: 39/40)';

/** What a new player waits for, the first to be seen first. Returning players have all of it in their cache. */
const NEEDED: [bundle: string, media?: string, key?: string][] = [
  ['ui'],
  ['main'],
  ['game'],
  ['episode_*'],
  ['game_background_vertical', UPRIGHT, 'background_2'],
  ['game_background_horizontal', WIDER, 'background_2'],
];

/**
 * Files that the page asks for while its scripts are still on their way. Otherwise they would wait for the scripts, the
 * connector and its configuration.
 */
export function listStartFiles(manifest: Manifest): StartFile[] {
  return NEEDED.flatMap(([name, media, key]) => {
    const { urls = {} } = manifest[name] ?? {};
    const lazy = manifest[name]?.meta?.lazy ?? [];
    const files = Object.entries(urls)
      .filter(([id]) => (key ? id === key : !lazy.includes(id) && !id.startsWith('dictionary_')))
      .flatMap(([, item]) => describe(name, item, media) ?? []);
    return [...files, ...listScripts(manifest, name)];
  });
}

/** Scripts of the bundles that are packed into this one. */
function listScripts(manifest: Manifest, host: string): StartFile[] {
  return Object.entries(manifest)
    .filter(([name, { injectTo }]) => name === host || injectTo?.includes(host))
    .flatMap(([name, { plugins = [] }]) =>
      plugins.map((path) => ({ address: expand(name, path), kind: 'script' })),
    );
}

function describe(name: string, item: UrlItem, media?: string): StartFile | undefined {
  if (typeof item === 'object') {
    const [font] = 'type' in item && item.type === 'font' ? item.srcs : [];
    return font === undefined ? undefined : { address: expand(name, font), kind: 'font', media };
  }
  // Sounds can wait.
  return item.startsWith('$') ? undefined : { address: expand(name, item), kind: 'fetch', media };
}

/** As `VirtualUrl` does it. */
function expand(name: string, address: string): string {
  // The star stands for the number of an episode.
  const path = address.replaceAll('#', name).replace('*', '0');
  return `res/packed/${path[0] === '@' ? `${name}/high/` : ''}${path.slice(1)}`;
}
