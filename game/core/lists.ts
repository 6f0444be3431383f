/*
 * Gathers helpers for lists and plain records: filling, comparing, set-like tests, cutting and
 * shuffling. `contains` and `intersect` take a list, a single element or nothing, which `listOf`
 * turns into a list. Matching differs between them: `contains`, like `unique` without a key,
 * compares as a `Set` does, while `intersect` and a keyed `unique` compare keys as text, so 1 and
 * '1' are one there. The splitting functions and `shuffleInPlace` change the list they are given.
 */
import { substract } from '../../common/values';
import { PseudoRandom } from './PseudoRandom';

export { substract };

type Key<T> = (element: T) => unknown;
type Several<T> = readonly T[] | T | null | undefined;

const itself = <T>(element: T): unknown => element;

export function toArray<T>(value: T | T[]): T[];
export function toArray<T>(value: T | T[] | null | undefined): T[] | null | undefined;
/**
 * Null and undefined come back as they are instead of being wrapped, so a caller can still tell
 * them from an empty list.
 */
export function toArray<T>(value: T | T[] | null | undefined): T[] | null | undefined {
  if (value === null) return null;
  return value === undefined || Array.isArray(value) ? value : [value];
}

export function arrayFill<T>(count: number, value: T): T[] {
  // Each place holds the same `value`, so an object passed in is shared by all of them.
  return new Array<T>(count).fill(value);
}

/** Every whole number from `from` to `to`, both included. */
export function rangeArray(from: number, to: number): number[] {
  const range: number[] = [];
  for (let number = from; number <= to; number++) range.push(number);
  return range;
}

/** The same proportions with another sum. */
export function normalize(numbers: readonly number[], total = 1): number[] {
  const sum = numbers.reduce((all, number) => all + number, 0);
  return numbers.map((number) => (number / sum) * total);
}

export function createSet(keys: readonly (string | number)[]): Record<string, true> {
  const set: Record<string, true> = {};
  for (const key of keys) set[key] = true;
  return set;
}

type Class = abstract new (...args: never[]) => unknown;

export function oneOf(value: unknown, ...classes: (Class | readonly Class[])[]): boolean {
  return (classes.flat() as Class[]).some((type) => value instanceof type);
}

/** Every element of `b` is in `a`. */
export function contains<T>(a: Several<T>, b: Several<T>, key: Key<T> = itself): boolean {
  const keys = new Set(listOf(a).map(key));
  // An empty or absent `b` counts as contained in whatever `a` is.
  return listOf(b).every((element) => keys.has(key(element)));
}

export function intersect<T>(a: Several<T>, b: Several<T>, key: Key<T> = itself): T[] {
  const keys = textKeys(b, key);
  return listOf(a).filter((element) => keys.has(String(key(element))));
}

/** The same elements in any order; repeats do not matter. */
export function equals(a: readonly unknown[], b: readonly unknown[]): boolean {
  return !substract(a, b).length && !substract(b, a).length;
}

export function unique<T>(list: readonly T[], key?: Key<T>): T[] {
  if (!key) return [...new Set(list)];
  const firsts = new Map<string, T>();
  for (const element of list) {
    const text = String(key(element));
    // The first element with a key stays, and the result keeps the order of those firsts.
    if (!firsts.has(text)) firsts.set(text, element);
  }
  return [...firsts.values()];
}

export function cmp(a: unknown, b: unknown): boolean {
  // The texts are compared, so the order of properties counts: `{ a: 1, b: 2 }` and `{ b: 2, a: 1
  // }` differ.
  return JSON.stringify(a) === JSON.stringify(b);
}

/** `count` pieces of equal size, the last one shorter; empties the list. */
export function splitToChunks<T>(list: T[], count: number): T[][] {
  // Seven elements with a count of 3 give a size of ceil(7 / 3) = 3 and pieces of 3, 3 and 1.
  // Rounding up can also make fewer pieces: 4 elements with a count of 3 give 2 and 2.
  return splitToBatches(list, Math.ceil(list.length / count));
}

/** Pieces of `size` elements, the last one shorter; empties the list. */
export function splitToBatches<T>(list: T[], size: number): T[][] {
  const batches: T[][] = [];
  // `splice` takes the elements out of `list`, which is what ends the loop; a size of 0 would
  // remove nothing and repeat for ever, hence the minimum of 1.
  while (list.length) batches.push(list.splice(0, Math.max(1, size)));
  return batches;
}

/** Never leaves an element where it was: the draw for each place excludes the place itself. */
export function shuffleInPlace<T>(list: T[]): T[] {
  const random = PseudoRandom.GET();
  for (let index = list.length - 1; index > 0; index--) {
    const other = random.random(0, index - 1);
    [list[index], list[other]] = [list[other]!, list[index]!];
  }
  return list;
}

export function reverseObject(record: Record<string, string | number>): Record<string, string> {
  const reversed: Record<string, string> = {};
  for (const [key, value] of Object.entries(record)) {
    // Two keys with one value would overwrite each other once reversed, so the second one raises
    // an error.
    if (value in reversed) throw new Error(`Not unique key - ${key}`);
    reversed[value] = key;
  }
  return reversed;
}

function listOf<T>(value: Several<T>): readonly T[] {
  if (value === null || value === undefined) return [];
  return Array.isArray(value) ? value : [value as T];
}

function textKeys<T>(list: Several<T>, key: Key<T>): Set<string> {
  return new Set(listOf(list).map((element) => String(key(element))));
}
