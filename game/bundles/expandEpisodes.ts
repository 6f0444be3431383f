import type { EpisodeMeta, EpisodeSeries, ManifestEntry } from './manifest';

const TAGS: Record<string, EpisodeMeta['levels'][number]> = {
  '-': {},
  h: { tag: 'hard' },
  b: { tag: 'bonus' },
};
const readTags = (pattern: string) => Array.from(pattern, (tag) => TAGS[tag]!);

/** In the order of the packs: the numbers of the episodes, then the names of the special ones. */
export function listPackNames({ lengths, special }: EpisodeSeries): (number | string)[] {
  return [...Array(lengths.length / 2).keys(), ...Object.keys(special ?? {})];
}

/** The names of the packs that an entry stands for, and what makes the entry of each. */
export function expandEpisodes(
  name: string,
  { episodes, urls, jsons }: ManifestEntry,
): [name: string, makeEntry: () => ManifestEntry][] {
  const { language, lengths, tags, special = {} } = episodes!;
  const patterns = tags.map(readTags);
  return listPackNames(episodes!).map((episodeNo) => {
    const insert = (text: string) => text.replace('*', `${episodeNo}`);
    const makeEntry = () => {
      const isSpecial = typeof episodeNo === 'string';
      const [minLength, maxLength] = isSpecial ? special[episodeNo]! : lengths.slice(episodeNo * 2);
      const levels = isSpecial
        ? readTags(special[episodeNo]!.slice(2))
        : patterns[Math.min(episodeNo, patterns.length - 1)]!;
      const episode = {
        episodeNo,
        language,
        levelsAmount: levels.length,
        levels,
        minLength: Number(minLength),
        maxLength: Number(maxLength),
      };
      return {
        urls: { json: insert(urls!.json as string) },
        jsons: { ...jsons },
        meta: isSpecial ? { episode, debug: true } : { episode },
      };
    };
    return [insert(name), makeEntry];
  });
}
