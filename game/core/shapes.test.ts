/*
 * Reads stored values of many forms through one record shape and checks both what comes out and
 * which paths are reported as damaged. Each row names only the fields that differ from the
 * defaults in EMPTY. The last test makes sure that defaults are created anew for each reading.
 */
import { expect, test } from 'vitest';
import { readAs, shape } from './shapes';

const CHEST = shape.record({
  coins: shape.count(0),
  owner: shape.text(),
  isOpen: shape.flag(false),
  size: shape.oneOf(['small', 'large'], 'small'),
  keys: shape.list(shape.record({ id: shape.count(0) })),
  boosters: shape.table(shape.count(0)),
  lock: shape.optional(shape.record({ until: shape.amount(0) })),
});
/**
 * The fields owner and lock are absent because readFields drops what reads as undefined, and
 * toStrictEqual would notice a key that holds undefined.
 */
const EMPTY = { coins: 0, isOpen: false, size: 'small', keys: [], boosters: {} };

/**
 * Null counts as absent in a field but as damage in a list, where it is tested like any other
 * item.
 */
const cases: [name: string, stored: unknown, read: object, damaged: string[]][] = [
  ['nothing stored', undefined, {}, []],
  ['null is absent, not damaged', { coins: null, lock: null }, {}, []],
  ['a list in place of the record', [1], {}, ['']],
  ['a bad field costs only itself', { coins: '7', owner: 'Ann' }, { owner: 'Ann' }, ['coins']],
  ['a negative count', { coins: -7 }, {}, ['coins']],
  ['a broken count', { coins: 1.5 }, {}, ['coins']],
  ['a flag as a server writes it', { isOpen: 1 }, { isOpen: true }, []],
  ['a choice that is not offered', { size: 'huge' }, {}, ['size']],
  [
    'a list drops what does not fit',
    { keys: [5, null, { id: 2 }] },
    { keys: [{ id: 2 }] },
    ['keys.0', 'keys.1'],
  ],
  [
    'a table keeps the name',
    { boosters: { 3: 'NaN', 24: 1 } },
    { boosters: { 3: 0, 24: 1 } },
    ['boosters.3'],
  ],
  ['damage deep inside', { lock: { until: 'soon' } }, { lock: { until: 0 } }, ['lock.until']],
];

test.each(cases)('reading a record: %s', (_, stored, read, damaged) => {
  const paths: string[] = [];
  expect(readAs(CHEST, stored, (path) => paths.push(path))).toStrictEqual({ ...EMPTY, ...read });
  expect(paths).toEqual(damaged);
});

test('two readers never share a default list', () => {
  // With one shared default array, this push would turn up in the second reading.
  readAs(CHEST, undefined).keys.push({ id: 1 });
  expect(readAs(CHEST, undefined).keys).toEqual([]);
});
