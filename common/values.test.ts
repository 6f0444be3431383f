/*
 * Compares results of the value helpers with fixed expectations, one row for a case. The calls
 * stand in the table itself, so they run while the file loads, and an exception in one of them
 * stops all rows, not just its own.
 */
import { expect, test } from 'vitest';
import { cutText, formatAmount, hashCode, parseInterval, stringify, substract } from './values';

const DAY = 86_400_000;
/**
 * An object that holds itself makes `JSON.stringify` throw, which sends `stringify` to its plain
 * text form.
 */
const cyclic: { self?: unknown } = {};
cyclic.self = cyclic;

/**
 * The figures can be followed by hand: 1005 splits into 1 and 5, and the 5 is padded to "005".
 */
const values: [name: string, value: unknown, expected: unknown][] = [
  ['an interval', parseInterval('3 minutes'), 180_000],
  ['weeks', parseInterval('2 weeks'), 14 * DAY],
  ['a month, as the game counts it', parseInterval('1 month'), 30 * DAY],
  ['an interval without a unit', parseInterval('10'), 10_000],
  ['units are lower-case', parseInterval('5 Minutes'), 5000],
  // The first unit of the table decides, wherever it stands in the text.
  ['an interval with two units', parseInterval('1 minute 30 seconds'), 1000],
  ['a hash', hashCode('abc'), 96354],
  ['a hash beyond 32 bits, as stored records have it', hashCode('abcdefg'), 3088675940],
  ['the hash of nothing', hashCode(Number.NaN), 0],
  ['a text of a cycle', stringify(cyclic), '[object Object]'],
  ['a text of an error', stringify(new Error('lost')), 'Error: lost'],
  ['a small amount', formatAmount(999), 999],
  ['thousands', formatAmount(1005), '1 005'],
  ['a short text', cutText('Zoë 👩‍👧', 10), 'Zoë 👩‍👧'],
  ['a cut before a joined emoji', cutText('Zoe 👩‍👧‍👦 and more', 9), 'Zoe '],
  ['a cut before a letter with its marks', cutText('abe\u0301\u0323\u0308d', 5), 'ab'],
  ['a cut before a flag', cutText('a🇩🇪🇫🇷', 7), 'a🇩🇪'],
  ['a difference by key text', substract<unknown>([1, 2, '3'], ['1', 3]), [2]],
];

test.each(values)('%s', (_name, value, expected) => {
  expect(value).toEqual(expected);
});
