import { pathToFileURL } from 'node:url';
import type { LanguageCode } from '../languages';
import { readWords } from '../wordLists';
import type { Dictionary } from './Dictionary';
import { foldLetters } from './foldLetters';
import { loadPackage, packagePath, readJson } from './packages';

async function readBlockLists(language: LanguageCode): Promise<string[]> {
  const rude = [...readJson<string[]>(`naughty-words/${language}.json`)];
  if (['en', 'fr', 'es', 'it'].includes(language)) {
    const file = pathToFileURL(packagePath(`cuss/${language === 'en' ? 'index' : language}.js`)).href;
    const { cuss } = (await import(file)) as { cuss: Record<string, 0 | 1 | 2> };
    rude.push(...Object.keys(cuss).filter((word) => cuss[word] === 2));
  }
  if (language === 'ru') rude.push(...loadPackage<{ flatWords: string[] }>('russian-bad-words').flatWords);
  if (language === 'fr') rude.push(...loadPackage<{ array: string[] }>('french-badwords-list').array);
  if (language === 'it') rude.push(...loadPackage<{ array: string[] }>('italian-badwords-list').array);
  return rude.map((word) => foldLetters(word, language));
}

/**
 * Our own list with every form of its words, and the lists of others to the letter: these are full of misspellings,
 * whose forms would be harmless words. `harmless` are the words that a person has listed as such.
 */
export async function readRudeWords(
  language: LanguageCode,
  dictionary: Dictionary,
  harmless: ReadonlySet<string>,
): Promise<Set<string>> {
  const never = readWords(language, 'never');
  const disputed = never.filter((word) => harmless.has(word));
  if (disputed.length) throw new Error(`${language}: both rude and accepted: ${disputed.join(' ')}`);
  const rude = [
    ...never.flatMap((word) => [...dictionary.listForms(word)]),
    ...dictionary.rudeWords,
    ...(await readBlockLists(language)),
  ];
  return new Set(rude.filter((word) => !harmless.has(word)));
}
