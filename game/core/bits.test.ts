/*
 * Checks that sets of indexes survive the trip into words of 52 bits or into text and back, and
 * that damaged input yields fewer indexes instead of an error.
 */
import { expect, test, vi } from 'vitest';
import { Base80 } from './Base80';
import { fromBit, fromBitBase64, toBit, toBitBase64 } from './bits';

test.each([
  ['nothing', [], 52, 0],
  ['one word', [0, 2], 52, 5],
  ['two words', [1, 53], 104, [2, 2]],
  ['a second word that stays empty is not stored', [3], 104, 8],
  ['the last bit, beyond 32', [51], 52, 2 ** 51],
])('words: %s', (_name, indexes, bitCount, stored) => {
  expect(toBit(indexes, bitCount)).toEqual(stored);
  expect(fromBit(stored)).toEqual(indexes);
});

test.each([
  ['', []],
  ['B', [0]],
  ['BA', [6]],
  ['/', [0, 1, 2, 3, 4, 5]],
  ['BAAB', [0, 18]],
])('text "%s"', (text, indexes) => {
  expect(toBitBase64(indexes)).toBe(text);
  expect(fromBitBase64(text)).toEqual(indexes);
});

test('a damaged character of a text holds no indexes', () => {
  expect(fromBitBase64('B?=B')).toEqual([0, 18]);
});

test.each([
  [0, undefined, 'A'],
  [79, undefined, ']'],
  [80, undefined, 'BA'],
  [80, 4, 'AABA'],
])('number %s, %s wide: "%s"', (number, width, text) => {
  expect(Base80.compactNumber(number, width)).toBe(text);
  expect(Base80.expandNumber(text)).toBe(number);
});

// The report is thrown from a timer, so fake timers must be on before `toBit` runs; `runAllTimers`
// then raises it inside the expectation. The words -1 and 0.5 are skipped but keep their places,
// so bit 0 of the third word is 2 * 52 = 104.
test('an index that does not fit is reported and left out; damaged words end', () => {
  vi.useFakeTimers();
  expect(toBit([60, 1])).toBe(2);
  expect(() => vi.runAllTimers()).toThrow('60 is bigger then 52');
  vi.useRealTimers();
  expect(fromBit([-1, 0.5, 1])).toEqual([104]);
});
