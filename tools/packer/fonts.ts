import subsetFont from 'subset-font';
import { readJapaneseOfCode } from './codeTexts';
import type { Folder } from './folders';
import { hashOf, type Products } from './Products';
import { readTypeface, type Weight } from './typeface';

/** `fonts/<key>.json`: a web font cut out of the project's face, with no more characters than the game shows. */
export interface FontRecipe {
  weight: Weight;
  /** The name that texts ask for, if several files give one font together; else the key without "_ttf". */
  family?: string;
  scripts?: (keyof typeof SCRIPTS)[];
  /** All characters in the texts of this language. */
  textsOf?: string;
}

const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, i) => String.fromCodePoint(first + i)).join('');

const SCRIPTS = {
  latin: `${range(0x20, 0x17f)}${range(0x2010, 0x2044)}€™−`,
  cyrillic: range(0x400, 0x45f),
  /** What stands on tiles. */
  capitals: `${range(0x41, 0x5a)}${range(0xc0, 0xde)}ŒŸ${range(0x410, 0x42f)}Ё`,
  kana: range(0x3000, 0x30ff),
};

function charactersOf(language: string, folders: ReadonlyMap<string, Folder>): string {
  const all = [...folders.values()].map(({ texts }) => JSON.stringify(texts.get(language)?.texts ?? ''));
  return [...new Set(all.join(''))].sort().join('');
}

/** What a font made by this recipe can show. */
export function listCharacters(
  { scripts = [], textsOf }: FontRecipe,
  folders: ReadonlyMap<string, Folder>,
): string {
  const unknown = scripts.filter((script) => !SCRIPTS[script]);
  if (unknown.length)
    throw new Error(`unknown scripts ${unknown}. Known: ${Object.keys(SCRIPTS).join(', ')}`);
  return [
    ...scripts.map((script) => SCRIPTS[script]),
    textsOf ? charactersOf(textsOf, folders) : '',
    ...(textsOf === 'ja' ? readJapaneseOfCode().keys() : []),
  ].join('');
}

export async function makeFont(
  recipe: FontRecipe,
  folders: ReadonlyMap<string, Folder>,
  products: Products,
): Promise<Buffer> {
  const { weight } = recipe;
  const characters = listCharacters(recipe, folders);
  return products.remember(`${hashOf(String(weight), characters)}.woff2`, () =>
    subsetFont(readTypeface(weight), characters, { targetFormat: 'woff2' }),
  );
}
