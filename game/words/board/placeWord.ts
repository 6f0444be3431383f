import type { Cell } from '../../levels/model/LevelEntry';

const EMPTY = '.';
/** Down comes first: a word that stands in both directions counts as the one that goes down. */
const DIRECTIONS = [
  { down: 1, right: 0 },
  { down: 0, right: 1 },
];

/** The cells of a word in a crossword, by letter. It has none unless both its ends are free: "art" is not in "party". */
export function placeWord(field: readonly string[], word: string): Cell[] {
  const letterAt = (row: number, column: number) => field[row]?.[column] ?? EMPTY;
  const letters = Array.from({ length: word.length }, (_, index) => index);
  for (const { down, right } of DIRECTIONS) {
    for (let row = 0; row < field.length; row++) {
      for (let column = 0; column < field[row]!.length; column++) {
        const cells = letters.map((index): Cell => [row + down * index, column + right * index]);
        const fits = cells.every((cell, index) => letterAt(...cell) === word[index]);
        const isFreeBefore = letterAt(row - down, column - right) === EMPTY;
        const isFreeAfter = letterAt(row + down * word.length, column + right * word.length) === EMPTY;
        if (fits && isFreeBefore && isFreeAfter) return cells;
      }
    }
  }
  return [];
}
