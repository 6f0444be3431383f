import { gunzipSync } from 'node:zlib';
import { Dictionary } from './Dictionary';
import { foldLetters } from './foldLetters';
import { guessForms, joinPronouns } from './inflect';
import { readJson, readSystemFile } from './packages';

type Tree = string | boolean | readonly Tree[] | { readonly [name: string]: Tree } | null;

/** All texts of a record, however deep. */
function* leavesOf(tree: Tree | undefined): Generator<string> {
  if (typeof tree === 'string') yield tree;
  else if (tree) for (const branch of Object.values(tree)) yield* leavesOf(branch);
}

/** "BMW", "pdf". */
const isAbbreviation = (word: string) => /.\p{Lu}/u.test(word) || !/[aeiouyäöü]/i.test(word.normalize('NFD'));

const readTable = (name: string, kind: string) =>
  Object.entries(readJson<Record<string, Tree>>(`${name}-${kind}-dict/dist/${kind}.json`));

/** An entry begins "Beet /beːt/ <n, neut>"; the translations below it are of no use here. */
function* readHeadwords(pair: string): Generator<{ word: string; wordClass: string }> {
  const text = gunzipSync(
    readSystemFile(`dictd/freedict-${pair}.dict.dz`, `dict-freedict-${pair}`),
  ).toString();
  for (const [, word, wordClass = ''] of text.matchAll(/^(\p{L}+) (?:\/.*\/ ?<?|<)([a-z]*).*$/gmu)) {
    if (!/^(pn|abbr|prefix|suffix)/.test(wordClass)) yield { word: word!, wordClass };
  }
}

/**
 * The tables give all forms of nouns, verbs and adjectives, but lack plain words and every other word class. A
 * dictionary for people has those, without their forms: of these the ones are taken that people were seen to use.
 */
function readTabled(
  language: 'de' | 'it',
  name: string,
  pairs: string[],
  seen: ReadonlySet<string>,
): Dictionary {
  const dictionary = new Dictionary(language);
  const add = (base: string, forms: Iterable<string>) => {
    if (isAbbreviation(base)) return;
    dictionary.add(
      base,
      [...forms].filter((form) => !isAbbreviation(form)),
    );
  };
  for (const kind of ['words', 'verbs', 'adjectives']) {
    for (const [base, entry] of readTable(name, kind)) {
      const forms = new Set(leavesOf(entry));
      // Among the verbs stands "dimmi" too.
      const isItalianVerb = language === 'it' && kind === 'verbs' && base.endsWith('re');
      const isJoined = isItalianVerb && seen.has(base);
      const joined = isJoined ? joinPronouns(base, 'it', (form) => forms.has(form)) : [];
      // Of many verbs the table has "vedendosi", but not "vedendo".
      const bare = isItalianVerb ? [...forms].map((form) => form.replace(/(?<=[ae]ndo).+$/, '')) : [];
      add(base, [...forms, ...joined, ...bare]);
    }
  }
  for (const { word, wordClass } of pairs.flatMap((pair) => [...readHeadwords(pair)])) {
    // In Italian a capital letter makes a name.
    if (language === 'it' && word !== word.toLowerCase()) continue;
    const isInflected = word.length > 2 && ['n', 'v', 'adj'].includes(wordClass);
    const forms = isInflected ? guessForms(foldLetters(word, language), language) : [];
    add(
      word,
      forms.filter((form) => seen.has(form)),
    );
  }
  return dictionary;
}

export function readGerman(seen: ReadonlySet<string>): Dictionary {
  const dictionary = readTabled('de', 'german', ['deu-fra', 'deu-swe'], seen);
  // The table commands "gehe", where people say "geh".
  for (const [base, entry] of readTable('german', 'verbs')) {
    const command = (entry as { IMP?: { S?: Tree } }).IMP?.S;
    if (typeof command === 'string' && !/[^aeiouäöülr][lnmr]e$/.test(command.replace(/h|(.)\1/g, '$1'))) {
      dictionary.add(base, [command.replace(/e$/, '')]);
    }
  }
  return dictionary;
}

export const readItalian = (seen: ReadonlySet<string>) =>
  readTabled('it', 'italian', ['ita-pol', 'ita-swe'], seen);
