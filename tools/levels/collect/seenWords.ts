import type { LanguageCode } from '../languages';
import { foldLetters } from './foldLetters';
import { readSeenReadings } from './japaneseWords';
import { readJson, readText } from './packages';

const SUBTITLES: Partial<Record<LanguageCode, string>> = {
  en: 'en',
  fr: 'fr',
  de: 'de',
  es: 'es-es',
  it: 'it',
  nl: 'nl-be',
};

const readCounted = (language: LanguageCode, list: string) =>
  SUBTITLES[language]
    ? readJson<string[]>(`@zxcvbn-ts/language-${SUBTITLES[language]}/src/${list}.json`)
    : [];

/** Lists that only say that a word is in use, not how much. */
async function readUncounted(language: LanguageCode): Promise<string[]> {
  if (language === 'ja') return readSeenReadings();
  return language === 'ru' ? (readText('dictionary-ru/index.dic').match(/^[а-яё]+/gm) ?? []) : [];
}

/** Words that people were seen to use, in films or in an encyclopaedia, each with its best rank: 0 is the most used. */
export async function readSeenWords(language: LanguageCode): Promise<Map<string, number>> {
  const ranks = new Map<string, number>();
  const see = (raw: string, rank: number) => {
    const word = foldLetters(raw.trim(), language);
    ranks.set(word, Math.min(rank, ranks.get(word) ?? rank));
  };
  for (const word of await readUncounted(language)) see(word, Number.POSITIVE_INFINITY);
  const lists = [readCounted(language, 'commonWords'), readCounted(language, 'wikipedia')];
  for (const list of lists) list.forEach(see);
  return ranks;
}

export function readNames(language: LanguageCode): Set<string> {
  const lists = language === 'nl' ? ['boysFirstnames', 'girlsFirstnames'] : ['firstnames'];
  return new Set(
    lists.flatMap((list) => readCounted(language, list)).map((name) => foldLetters(name, language)),
  );
}
