import { expect, test } from 'vitest';
import '../../testing/startGame';
import { fillIn } from './legalTexts';
import { PrivacyWindow } from './PrivacyWindow';

test('a legal text names the company, and keeps the placeholders that it has nothing for', () => {
  expect(fillIn('{name} ({address}), {constructor}', { name: 'A$&B' })).toBe(
    'A$&B ({address}), {constructor}',
  );
});

test.each([
  ['25 lines of 100', Array(25).fill('x'.repeat(100)).join('\n'), [1009, 1009, 505]],
  ['one long line', 'x'.repeat(1500), [1500]],
])('a text of %s is cut at the ends of lines', (_, text, lengths) => {
  expect(PrivacyWindow.splitTextIntoChunks(text).map((chunk) => chunk.length)).toEqual(lengths);
});
