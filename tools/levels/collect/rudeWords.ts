import { pathToFileURL } from 'node:url';
import type { LanguageCode } from '../languages';
import { readWords } from '../wordLists';
import { loadPackage, packagePath, readJson } from './packages';

/** Lists of others hold much that is harmless at a table: such words are kept if `board.txt` has them. */
export async function readRudeWords(language: LanguageCode): Promise<string[]> {
  const rude = [...readWords(language, 'never'), ...readJson<string[]>(`naughty-words/${language}.json`)];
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
