import type { LanguageCode } from './languages';

/** What a word may be the plural of. */
function listSingulars(word: string, language: LanguageCode): string[] {
  if (language === 'it') return [word.replace(/i$/, 'o'), word.replace(/h?e$/, 'a')];
  return [word.replace(/[sn]$/, ''), word.replace(/e[sn]$/, '')];
}

/** Plurals are as rude as their words. */
export function isRude(word: string, rudeWords: ReadonlySet<string>, language: LanguageCode): boolean {
  return [word, ...listSingulars(word, language)].some((form) => rudeWords.has(form));
}
