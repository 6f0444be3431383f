import type { EpisodeMeta, ManifestEntry } from './manifest';

const TAGS: Record<string, EpisodeMeta['levels'][number]> = {
  '-': {},
  h: { tag: 'hard' },
  b: { tag: 'bonus' },
};

/** The names of the episodes that an entry stands for, and what makes the entry of each. */
export function expandEpisodes(
  name: string,
  { episodes, urls, jsons }: ManifestEntry,
): [name: string, makeEntry: () => ManifestEntry][] {
  const { language, lengths, tags } = episodes!;
  const patterns = tags.map((pattern) => Array.from(pattern, (tag) => TAGS[tag]!));
  return Array.from({ length: lengths.length / 2 }, (_, episodeNo) => {
    const insert = (text: string) => text.replace('*', `${episodeNo}`);
    const levels = patterns[Math.min(episodeNo, patterns.length - 1)]!;
    const makeEntry = () => ({
      urls: { json: insert(urls!.json as string) },
      jsons: { ...jsons },
      meta: {
        episode: {
          episodeNo,
          language,
          levelsAmount: levels.length,
          levels,
          minLength: Number(lengths[episodeNo * 2]),
          maxLength: Number(lengths[episodeNo * 2 + 1]),
        },
      },
    });
    return [insert(name), makeEntry];
  });
}
