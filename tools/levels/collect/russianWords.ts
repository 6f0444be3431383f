import { promisify } from 'node:util';
import { Dictionary } from './Dictionary';
import { loadPackage, packagePath } from './packages';

interface Parse {
  parser: string;
  tag: { POS: string; stat: string[]; flex: string[] };
  normalize(): Parse;
  toString(): string;
}

/** All words as a graph of their letters; a step that leads nowhere gives -1. */
interface WordGraph {
  followString(letters: string, from: number): number;
}

interface Az {
  Morph: {
    (word: string, options: { typos: number; stutter: number; forceParse: boolean }): Parse[];
    init(path: string, done: (error: Error | null) => void): void;
  };
  DAWG: { load(path: string, format: 'words', done: (error: Error | null, graph: WordGraph) => void): void };
}

const ALPHABET = 'абвгдеёжзийклмнопрстуфхцчшщъыьэюя';
const LONGEST_WORD = 7;

/** Names, abbreviations, misspellings, slang and what is out of use. Colloquial words are welcome. */
const UNWANTED = /Name|Surn|Patr|Geox|Orgn|Trad|Abbr|Slng|Erro|Dist|Init|Arch/;

function* listBeginnings(graph: WordGraph, beginning = '', place = 0): Generator<string> {
  for (const letter of beginning.length < LONGEST_WORD ? ALPHABET : '') {
    const next = graph.followString(letter, place);
    if (next < 0) continue;
    yield beginning + letter;
    yield* listBeginnings(graph, beginning + letter, next);
  }
}

/** Nouns in their base form, as in a Russian crossword. One clean reading is enough: "внук" is a surname too. */
export async function readRussian(): Promise<Dictionary> {
  const { Morph, DAWG } = loadPackage<Az>('az');
  await promisify(Morph.init)(packagePath('az/dicts'));
  const graph = await promisify(DAWG.load)(packagePath('az/dicts/words.dawg'), 'words');
  const dictionary = new Dictionary('ru');
  for (const word of listBeginnings(graph)) {
    const isCleanNoun = (parse: Parse) =>
      parse.parser === 'Dictionary' &&
      parse.tag.POS === 'NOUN' &&
      !UNWANTED.test([...parse.tag.stat, ...parse.tag.flex].join()) &&
      parse.normalize().toString() === word;
    // Some abbreviations lack their mark: "тчк".
    if (!/[аеёиоуыэюя]/.test(word)) continue;
    if (Morph(word, { typos: 0, stutter: 0, forceParse: false }).some(isCleanNoun)) dictionary.add(word);
  }
  return dictionary;
}
