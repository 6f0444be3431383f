import { Dictionary } from './Dictionary';
import { foldLetters } from './foldLetters';
import { guessForms, joinPronouns } from './inflect';
import { readJson } from './packages';

const LISTS = {
  en: () => Object.values(readJson<Record<string, string[]>>('categorized-words/2of12id.json')).flat(),
  fr: () => readJson<string[]>('an-array-of-french-words/index.json'),
  es: () => readJson<string[]>('an-array-of-spanish-words/index.json'),
};

/** No form of a longer word fits on a wheel. */
const LONGEST_BASE = 9;

/** These lists hold every form but don't say of which word, so the rules of the language tell. */
export function readListed(language: keyof typeof LISTS): Dictionary {
  const dictionary = new Dictionary(language);
  const listed = LISTS[language]().filter((word) => word.length <= LONGEST_BASE);
  const words = new Set(listed.map((word) => foldLetters(word, language)));
  const isListed = (word: string) => words.has(word);
  // "mar" and "mujer" end like verbs, but have no past.
  const isSpanishVerb = (word: string) =>
    language === 'es' &&
    (word === 'ir' ||
      (/.[aei]r$/.test(word) && words.has(word.replace(/ar$/, 'aba').replace(/[ei]r$/, 'ia'))));
  for (const word of words) {
    const forms = guessForms(word, language).filter((form) => words.has(form));
    dictionary.add(word, isSpanishVerb(word) ? [...forms, ...joinPronouns(word, 'es', isListed)] : forms);
  }
  return dictionary;
}
