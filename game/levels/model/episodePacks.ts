import { bundles } from '../../bundles/catalogue';
import type { EpisodeMeta } from '../../bundles/manifest';
import { vandrel } from '../../vandrel';
import type { LevelEntry } from './LevelEntry';

/** A puzzle, or several versions of it. */
type PackedLevel = LevelEntry | readonly LevelEntry[];
type LevelList = readonly PackedLevel[] | { levels: readonly PackedLevel[] };

export interface PublishedLevels {
  amountEpisodes: number;
  amountLevels: number;
}

/** A number from 0 on, or the name of a special pack: "ads". */
export type EpisodeId = number | string;

/** Every language has episodes of its own, each a bundle. */
export function getPackName(episodeNo: EpisodeId): string {
  const { language } = vandrel.settings;
  return `episode_${episodeNo}${language === 'en' ? '' : `_${language}`}`;
}

/** What is known of an episode before its pack is loaded. */
export function findEpisodeMeta(episodeNo: EpisodeId): EpisodeMeta | undefined {
  return bundles[getPackName(episodeNo)]?.meta.episode;
}

/** The player's language has episodes without a gap up to here. The map and the player's progress both count on it. */
export function countPublished(importMode = Boolean(vandrel.config.importMode)): PublishedLevels {
  const published = { amountEpisodes: 0, amountLevels: 0 };
  for (;;) {
    const pack = bundles[getPackName(published.amountEpisodes)];
    if (!pack?.jsons.levels && !pack?.jsons.map_json) return published;
    const { meta } = pack;
    if (meta.debug && !importMode) return published;
    published.amountEpisodes++;
    published.amountLevels += Number(meta.levelsAmount ?? meta.episode?.levelsAmount ?? 0);
  }
}

/** From a loaded pack. */
export function readLevel(episodeNo: EpisodeId, levelNo: number): LevelEntry {
  const list = bundles[getPackName(episodeNo)]?.jsons.levels?.getJson<LevelList | undefined>();
  const packed = list && ('levels' in list ? list.levels : list)[levelNo];
  if (!packed) throw new Error(`Level ${levelNo} of "${getPackName(episodeNo)}" is not loaded`);
  const entry = isVersions(packed) ? chooseVersion(packed) : packed;
  if (!Array.isArray(entry?.words) || typeof entry.base !== 'string') {
    throw new Error(`Level ${levelNo} of "${getPackName(episodeNo)}" is no puzzle`);
  }
  return entry;
}

/** The newest; of several that are equally new, the first. */
function chooseVersion(versions: readonly LevelEntry[]): LevelEntry {
  let chosen = versions[0]!;
  let newest = 0;
  for (const [index, entry] of versions.entries()) {
    const version = Math.floor(Number(entry.version)) || index;
    if (version <= newest) continue;
    chosen = entry;
    newest = version;
  }
  return chosen;
}

function isVersions(packed: PackedLevel): packed is readonly LevelEntry[] {
  return Array.isArray(packed);
}
