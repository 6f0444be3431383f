import { createSet } from '../core/lists';
import { Bundle, type BundleEntry } from './Bundle';
import { bundles } from './catalogue';
import { expandEpisodes } from './expandEpisodes';
import type { Manifest, ManifestEntry, ManifestMeta } from './manifest';

type Table = Record<string, unknown>;

/**
 * In a manifest "#" stands for the bundle's own name; data keeps its own. The entry is changed in place: there are
 * thousands, and the first picture waits for them.
 */
function expandNames(table: Table, name: string): void {
  for (const key in table) {
    const value = table[key];
    if (typeof value === 'string') {
      if (value.includes('#')) table[key] = value.split('#').join(name);
    } else if (typeof value === 'object' && value !== null && (value as Table).inline !== true) {
      expandNames(value as Table, name);
    }
    if (!key.includes('#')) continue;
    table[key.split('#').join(name)] = table[key];
    delete table[key];
  }
}

/** Items that live in the files of other bundles: only their keys are known. */
function addKeys(table: Table, keys: readonly string[] = []): void {
  for (const key of keys) table[key] = '';
}

function withLazySet(meta: ManifestMeta): BundleEntry['meta'] {
  return meta.lazy ? { ...meta, lazy: createSet(meta.lazy) } : (meta as BundleEntry['meta']);
}

export const BundleManifests = {
  add(manifest: Manifest): void {
    for (const name in manifest) {
      const entry = manifest[name]!;
      if (entry.episodes) BundleManifests.addEpisodes(name, entry);
      else BundleManifests.addBundle(name, entry);
    }
  },

  /**
   * There are over a thousand episodes, and a player sees one or two: each becomes a bundle when it is asked for.
   * Until then it is found by its name but not listed.
   */
  addEpisodes(name: string, entry: ManifestEntry): void {
    for (const [episode, makeEntry] of expandEpisodes(name, entry)) {
      Object.defineProperty(bundles, episode, {
        configurable: true,
        get(): Bundle {
          BundleManifests.addBundle(episode, makeEntry());
          return bundles[episode]!;
        },
        set(value: Bundle) {
          Object.defineProperty(bundles, episode, {
            value,
            configurable: true,
            enumerable: true,
            writable: true,
          });
        },
      });
    }
  },

  addBundle(name: string, { meta = {}, ...entry }: ManifestEntry): void {
    expandNames(entry, name);
    const { frames = {}, jsons = {}, urls = {}, important } = entry;
    addKeys(jsons, entry.jsonIds);
    if (entry.injectTo) {
      addKeys(frames, entry.frameIds);
      addKeys(urls, entry.soundIds);
      addKeys(urls, entry.unpackedIds);
    }
    bundles[name] = new Bundle(name, {
      ...entry,
      frames,
      jsons,
      urls,
      important: important && createSet(important),
      meta: withLazySet(meta),
    });
  },

  /** The classes of a virtual bundle are installed with each bundle that holds its files. */
  injectPlugins(): void {
    for (const { name, virtual, injectTo, plugins } of Object.values(bundles)) {
      const plugin = plugins[name];
      if (!virtual || !injectTo || !plugin) continue;
      for (const host of injectTo) if (bundles[host]) bundles[host].plugins[name] = plugin;
    }
  },
};
