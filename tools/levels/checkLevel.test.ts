/*
 * Runs checkLevel on one sound level, which must give no complaints, and on copies of it that are
 * each spoiled in one way. A row's change is spread over the sound level and replaces whole
 * fields, so the sound level has to stay faultless for a row to test its own fault.
 */
import { expect, test } from 'vitest';
import { checkLevel } from './checkLevel';
import type { PackedLevel } from './unfold';

/**
 * Marks are row, then column: the coin lies on the t of tea, the open letter on the a of east. Sea
 * runs down from the s of east.
 */
const sound: PackedLevel = {
  words: ['east', 'sea', 'tea'],
  extra: ['eat', 'sat', 'set'],
  base: 'teas',
  field: ['east', '..e.', 'tea.'],
  gold: [[2, 0]],
  opened: [[0, 1]],
  puzzle_key: '7c1f03aa',
};

const broken: [fault: string, change: Partial<PackedLevel>, complaint: string][] = [
  ['a word needs a letter twice', { base: 'teasr', extra: ['tease'] }, "tease can't be spelled"],
  ['a word is on the board and an extra one', { extra: ['sea'] }, 'a word is listed twice'],
  ['an extra word is too short to be entered', { extra: ['at'] }, 'at is too short to be entered'],
  ['two words are no level', { words: ['east', 'tea'], field: ['east', 'e...', 'a...'] }, '2 words'],
  ['two words touch and make a third', { field: ['east', '.sea', 'tea.'] }, 'the board reads'],
  ['a word is not on the board', { words: ['east', 'sea', 'tea', 'seat'] }, 'seat has no place'],
  ['one word stands alone', { field: ['east', '..e.', '..a.', '....', '.tea'] }, 'not connected'],
  ['rows of different length', { field: ['east', '..e', 'tea.'] }, 'rows of different length'],
  [
    'wider than a phone',
    { field: ['east.......', '..e........', 'tea........'] },
    '11 x 3 cells are too many',
  ],
  ['a hard level as a crossword', { tag: 'hard' }, 'a hard level has one word a line'],
  ['a coin beside the board', { gold: [[1, 0]] }, 'a coin or an open letter lies beside the board'],
  ['a coin on an open letter', { gold: [[0, 1]] }, 'two marks on one cell'],
  ['no key for saves', { puzzle_key: undefined }, 'no key for its saves'],
];

test('a sound level passes', () => {
  expect(checkLevel(sound)).toEqual([]);
});

// The complaints are joined and searched for a part, so a change may cause others besides the one
// it names.
test.each(broken)('rejected: %s', (_, change, complaint) => {
  expect(checkLevel({ ...sound, ...change }).join('; ')).toContain(complaint);
});
