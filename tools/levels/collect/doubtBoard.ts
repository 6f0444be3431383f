import type { LanguageCode } from '../languages';
import type { Section } from '../wordLists';
import type { Dictionary } from './Dictionary';
import { readNames } from './seenWords';

/** Films talk little of kitchens and gardens, so the limits are generous. */
const WORST_RANK: Record<Section, number> = {
  everyday: 15_000,
  common: 30_000,
  rarer: Number.POSITIVE_INFINITY,
};

/** Words of the board list that a person should look at again, by the reason. Most will turn out to be fine. */
export function doubtBoard(
  language: LanguageCode,
  board: ReadonlyMap<string, Section>,
  dictionary: Dictionary,
  ranks: ReadonlyMap<string, number>,
): Record<string, string[]> {
  const words = [...board.keys()];
  const mereForms = dictionary.listMereForms();
  const names = readNames(language);
  const rankOf = (word: string) =>
    dictionary.commonWords.has(word)
      ? 0
      : Math.min(
          ...[...dictionary.listForms(word)].map((form) => ranks.get(form) ?? Number.POSITIVE_INFINITY),
        );
  const isSeen = (word: string) => dictionary.commonWords.has(word) || ranks.has(word);
  const isOverrated = (word: string) => {
    const section = board.get(word)!;
    // Japanese has no ranks, only the dictionary's mark.
    if (dictionary.commonWords.size) return section === 'everyday' && !dictionary.commonWords.has(word);
    return Number.isFinite(rankOf(word)) && rankOf(word) > WORST_RANK[section];
  };
  return {
    'in no dictionary': words.filter((word) => !dictionary.words.has(word)),
    'no base form': words.filter((word) => mereForms.has(word)),
    'a name, and seldom used': words.filter((word) => names.has(word) && rankOf(word) > WORST_RANK.everyday),
    'never seen in use': words.filter((word) => !isSeen(word)),
    'too seldom used for its group': words.filter(isOverrated),
  };
}
