import { Base80 } from './Base80';
import { throwAsync } from './errors';
import { createSet } from './lists';

/** Bits in each stored word: what a double holds exactly. */
export const SYNCED_BITS = 52;

const DIGIT_BITS = 6;

export type BitWords = number | number[];
export type IndexSet = Record<string, unknown>;

/** A set of indexes as one number, or as a list of words when an index beyond the first word is in it. */
export function toBit(indexes: readonly (number | string)[], bitCount = SYNCED_BITS): BitWords {
  const words = new Array<number>(Math.ceil(bitCount / SYNCED_BITS)).fill(0);
  let highest = 0;
  for (const index of indexes.map(Number)) {
    if (index >= bitCount) {
      throwAsync(`${index} is bigger then ${bitCount}`);
      continue;
    }
    const word = Math.floor(index / SYNCED_BITS);
    words[word]! += 2 ** (index % SYNCED_BITS);
    highest = Math.max(highest, word);
  }
  return highest === 0 ? (words[0] ?? 0) : words.slice(0, highest + 1);
}

export function fromBit(value?: BitWords | null): number[] {
  const indexes: number[] = [];
  const words = Array.isArray(value) ? value : [value ?? 0];
  words.forEach((word, place) => {
    // A damaged record may hold anything; only whole words of the right size mean something.
    if (!Number.isSafeInteger(word) || word < 0) return;
    for (let bit = 0, rest = word; rest > 0 && bit < SYNCED_BITS; bit++, rest = Math.floor(rest / 2)) {
      if (rest % 2 === 1) indexes.push(place * SYNCED_BITS + bit);
    }
  });
  return indexes;
}

export function listToBit(sets: Record<string, IndexSet>): Record<string, number> {
  const result: Record<string, number> = {};
  for (const [name, set] of Object.entries(sets)) {
    const word = toBit(Object.keys(set)) as number;
    if (word) result[name] = word;
  }
  return result;
}

/** Reads the older form too, in which the sets themselves were stored. */
export function listFromBit(values: Record<string, number | IndexSet>): Record<string, IndexSet> {
  const sets: Record<string, IndexSet> = {};
  for (const [name, value] of Object.entries(values)) {
    sets[name] = typeof value === 'object' ? value : createSet(fromBit(value));
  }
  return sets;
}

/** Six indexes to a character, the highest first. */
export function toBitBase64(indexes: readonly number[]): string {
  const groups: number[] = [];
  for (const index of indexes) {
    const group = Math.floor(index / DIGIT_BITS);
    groups[group] = (groups[group] ?? 0) + 2 ** (index % DIGIT_BITS);
  }
  let text = '';
  for (let group = 0; group < groups.length; group++) text = Base80.compactNumber(groups[group] ?? 0) + text;
  return text;
}

export function fromBitBase64(text: string): number[] {
  const indexes: number[] = [];
  for (let group = 0; group < text.length; group++) {
    // Not a number for a damaged character, which then has no bits.
    const digit = Base80.expandNumber(text[text.length - 1 - group]!);
    for (let bit = 0; bit < DIGIT_BITS; bit++) {
      if (digit & (1 << bit)) indexes.push(group * DIGIT_BITS + bit);
    }
  }
  return indexes;
}
