/*
 * Checks that `changeParameters` writes text that `readParameters` reads back with the same names
 * and values, and that odd queries yield a value instead of an error.
 */
import { expect, test, vi } from 'vitest';
import { changeParameters, readParameters } from './addresses';

test('reads a query as it is written, and a damaged value as it stands', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // `t=a=b` splits into three parts and the third is dropped; `%+` becomes "% ", which cannot be
  // decoded, so the raw text comes back.
  expect(readParameters('?a=1&b=x+y&c&t=a=b&d=%+')).toEqual({ a: '1', b: 'x y', c: '', t: 'a', d: '%+' });
  expect(readParameters('?b=x+y', true)).toEqual({ b: 'x+y' });
});

test('a changed value cannot become another parameter, and a name that was there stays the same', () => {
  const text = changeParameters(readParameters('#old=1&name%20x=2'), {
    old: undefined,
    promo: 'a&debug=1#b',
  });
  expect(text).not.toContain('debug=1');
  expect(readParameters(`#${text}`)).toEqual({ 'name%20x': '2', promo: 'a&debug=1#b' });
});
