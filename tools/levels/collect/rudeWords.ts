import { pathToFileURL } from 'node:url';
import type { LanguageCode } from '../languages';
import { readBoardWords, readWords } from '../wordLists';
import { foldLetters } from './foldLetters';
import { listHarmless } from './harmlessWords';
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
  return rude;
}

/** Our own list, and those of others as far as they don't block what every child says. */
export async function readRudeWords(language: LanguageCode): Promise<Set<string>> {
  const rude = new Set((await readBlockLists(language)).map((word) => foldLetters(word, language)));
  for (const word of [...readBoardWords(language).keys(), ...listHarmless(language)]) rude.delete(word);
  for (const word of readWords(language, 'never')) rude.add(word);
  return rude;
}
