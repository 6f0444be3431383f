import { Dictionary } from './Dictionary';
import { foldLetters } from './foldLetters';
import { guessForms } from './inflect';
import { readJson } from './packages';

/** No form of a longer word fits on a wheel. */
const LONGEST_BASE = 9;

/** The list holds every form but doesn't say of which word, so the rules of the language tell. */
export function readEnglish(): Dictionary {
  const dictionary = new Dictionary('en');
  const lists = readJson<Record<string, string[]>>('categorized-words/2of12id.json');
  const listed = Object.values(lists)
    .flat()
    .filter((word) => word.length <= LONGEST_BASE);
  const words = new Set(listed.map((word) => foldLetters(word, 'en')));
  for (const word of words)
    dictionary.add(
      word,
      guessForms(word, 'en').filter((form) => words.has(form)),
    );
  return dictionary;
}
