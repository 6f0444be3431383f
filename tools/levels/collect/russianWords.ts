import { loadPackage, packagePath, readText } from './packages';

interface Parse {
  parser: string;
  tag: { POS: string; stat: string[]; flex: string[] };
  normalize(): Parse;
  toString(): string;
}

interface Az {
  Morph: {
    (word: string, options: { typos: number; stutter: number; forceParse: boolean }): Parse[];
    init(path: string, done: () => void): void;
  };
}

/** Names, slang and the like. */
const UNWANTED = /Name|Surn|Patr|Geox|Orgn|Trad|Abbr|Slng|Erro|Dist|Init|Infr|Arch/;

/** Nouns in their base form, as in a Russian crossword. */
export async function readRussian(seen: ReadonlySet<string>): Promise<Set<string>> {
  const { Morph } = loadPackage<Az>('az');
  await new Promise<void>((done) => Morph.init(packagePath('az/dicts'), done));
  const entries = readText('dictionary-ru/index.dic').split('\n');
  const found = new Set<string>();
  for (const word of [...seen, ...entries.map((line) => line.split('/')[0]!.trim())]) {
    if (!/^[а-яё]{3,7}$/.test(word)) continue;
    const parses = Morph(word, { typos: 0, stutter: 0, forceParse: false }).filter(
      ({ parser, tag }) => parser === 'Dictionary' && tag.POS === 'NOUN',
    );
    if (parses.some(({ tag }) => UNWANTED.test([...tag.stat, ...tag.flex].join()))) continue;
    if (parses.some((parse) => parse.normalize().toString() === word)) found.add(word);
  }
  return found;
}
