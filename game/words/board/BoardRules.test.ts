import { expect, test } from 'vitest';
import type { Cell } from '../../levels/model/LevelEntry';
import { BoardRules } from './BoardRules';
import { placeWord } from './placeWord';

const places: [name: string, field: string[], word: string, cells: string][] = [
  ['to the right', ['.....', '.tea.'], 'tea', '1,1 1,2 1,3'],
  ['down, when it stands in both directions', ['tea', '...', 't..', 'e..', 'a..'], 'tea', '2,0 3,0 4,0'],
  ['from edge to edge', ['tea'], 'tea', '0,0 0,1 0,2'],
  ['in the upper of two places', ['tea', '...', 'tea'], 'tea', '0,0 0,1 0,2'],
  ['nowhere inside a longer word', ['steam'], 'tea', ''],
  ['nowhere before other letters', ['team'], 'tea', ''],
  ['past the end of a short row', ['tea', '.', 'sea'], 'sea', '2,0 2,1 2,2'],
];
test.each(places)('a word is placed %s', (_name, field, word, cells) => {
  expect(placeWord(field, word).join(' ')).toBe(cells);
});

//  c a r t
//  a . . e
//  t e a .
const CROSSWORD = { words: ['cart', 'cat', 'tea', 'te'], field: ['cart', 'a..e', 'tea.'] };
const find = (found: string[], hints: Cell[]) => {
  const board = new BoardRules(CROSSWORD, false, found, hints);
  const cells = [...found.flatMap((word) => board.listWordIndexes(word)), ...hints];
  for (const [row, column] of cells) {
    if (board.isLetterUnguessed(row, column)) {
      const codes = board.guessedField[row]!;
      board.guessedField[row] = `${codes.slice(0, column)}1${codes.slice(column + 1)}`;
    }
  }
  return board;
};

const saves: [name: string, found: string[], hints: Cell[], saved: string][] = [
  ['nothing of found words', ['cart', 'cat'], [], ''],
  [
    'hints',
    [],
    [
      [0, 1],
      [2, 2],
    ],
    '0,1 2,2',
  ],
  [
    'no hint in a word that was found later',
    ['cart'],
    [
      [0, 1],
      [2, 2],
    ],
    '2,2',
  ],
  [
    'a hint once',
    [],
    [
      [0, 1],
      [0, 1],
    ],
    '0,1',
  ],
];
test.each(saves)('the save holds %s', (_name, found, hints, saved) => {
  expect(find(found, hints).calcHints().join(' ')).toBe(saved);
});

test('a word whose letters have all been opened by others is seen, and only then', () => {
  expect(find(['cart', 'cat'], [[2, 1]]).findNewlyOpenedWord()).toBeUndefined();
  expect(
    find(
      ['cart', 'cat'],
      [
        [2, 1],
        [2, 2],
      ],
    ).findNewlyOpenedWord(),
  ).toBe('tea');
});

test('a chosen letter stands for each of its closed cells, once', () => {
  const cells = find(['cat'], []).selectLettersPositions('t').join(' ');
  expect(cells).toBe('0,3');
});

test('a board of lines has a row for each word, and no word twice', () => {
  const board = new BoardRules({ words: ['ink', 'pen', 'ink'] }, false, ['pen', 'quill']);
  expect([board.field, board.listWordIndexes('pen').join(' ')]).toEqual([['ink', 'pen'], '1,0 1,1 1,2']);
  expect([board.getUndiscoveredWords(), board.getAllFoundWords()]).toEqual([['ink'], ['pen', 'quill']]);
});
