/*
 * Runs small hard boards, one word a row, through `shareEndedByLetter` and compares the sampled
 * share with the expected one.
 */
import { expect, test } from 'vitest';
import type { Cell } from '../../game/levels/model/LevelEntry';
import { shareEndedByLetter } from './freeLetter';

const boards: [name: string, rows: string[], opened: Cell[], share: number][] = [
  ['no cell is left for the first letter', ['abcde', 'fghij'], [], 0],
  ['one is left when the short word comes last', ['abcde', 'fghij', 'kl'], [[2, 0]], 1 / 3],
  ['the letter still leaves one', ['abcde', 'fghij', 'kl'], [], 0],
  ['thirty cells bring another letter', ['abcdefghij', 'klmnopqrst', 'uvwxyzäöüß', 'é'], [], 1 / 4],
];

// The share is counted over 300 shuffled games, so it only has to lie within 0.05.
test.each(boards)('%s', (_, rows, opened, share) => {
  expect(shareEndedByLetter({ rows, opened, tag: 'hard' })).toBeCloseTo(share, 1);
});
