/*
 * Plays a sample of stored levels as a person might, with nothing but the board words that the
 * wheel spells. `findSlots` turns the empty board into runs of cells, `Screen` remembers which
 * letters are open, and `solve` tries words against both until the board is complete or nothing is
 * left to try. `BoardRules` decides whether a guess counts.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { BoardRules } from '../../game/words/board/BoardRules';
import { createRandom } from '../random';
import { Lexicon } from './Lexicon';
import { LANGUAGES } from './languages';
import { parseEpisodes } from './puzzle';
import { unfoldLevel } from './unfold';
import { pathOf } from './wordLists';

type Slot = [row: number, column: number][];

/** A player's eyes: where words go, and the letters that are open by now. */
class Screen {
  /**
   * Keyed by "row,column", so a letter opened by one word shows in the slot that crosses it, too.
   */
  private readonly letters = new Map<string, string>();

  constructor(readonly slots: Slot[]) {}

  /** "..e." */
  read(slot: Slot): string {
    return slot.map((cell) => this.letters.get(`${cell}`) ?? '.').join('');
  }

  open(slot: Slot, word: string): void {
    for (const [index, cell] of slot.entries()) this.letters.set(`${cell}`, word[index]!);
  }
}

/** Runs of cells across and down; on a hard level each row is a word. */
function findSlots(field: readonly string[], isCrossword: boolean): Slot[] {
  const slots: Slot[] = [];
  // Places outside the field count as empty, which lets the runs end at the edges without further
  // checks.
  const isCell = (row: number, column: number) => (field[row]?.[column] ?? '.') !== '.';
  for (let row = 0; row < field.length; row++) {
    for (let column = 0; column < field[row]!.length; column++) {
      for (const [down, right] of isCrossword ? [[0, 1] as const, [1, 0] as const] : [[0, 1] as const]) {
        // A run starts only where no cell comes before it, so each is listed once and not again
        // from its middle.
        if (!isCell(row, column) || isCell(row - down, column - right)) continue;
        const slot: Slot = [];
        while (isCell(row + down * slot.length, column + right * slot.length)) {
          slot.push([row + down * slot.length, column + right * slot.length]);
        }
        // In "east/..e./tea." the "e" of the second row is a run of one across and no word; down,
        // it belongs to "sea".
        if (slot.length > 1) slots.push(slot);
      }
    }
  }
  return slots;
}

/** Tries words that everyone knows wherever they fit, and looks at what opens. */
function solve(
  board: BoardRules,
  vocabulary: string[],
  opened: readonly (readonly [number, number])[],
): boolean {
  const screen = new Screen(findSlots(board.guessedField, board.gridType === 'crossword'));
  for (const [row, column] of opened) screen.open([[row, column]], board.field[row]![column]!);
  const untried = new Set(vocabulary);
  // Another pass follows only if a word was used up in this one, so the loop must end.
  for (let progress = true; progress && !board.isComplete(); ) {
    progress = false;
    for (const word of untried) {
      const fits = screen.slots.some((slot) => {
        const seen = screen.read(slot);
        // "..e." takes "user" but not "teas", whose third letter is another.
        return (
          seen.length === word.length && [...seen].every((letter, i) => letter === '.' || letter === word[i])
        );
      });
      if (!fits) continue;
      untried.delete(word);
      progress = true;
      // A word that fits but is not an answer is spent as a wrong guess and opens nothing.
      if (!board.contains(word)) continue;
      board.foundWordsSet.add(word);
      screen.open(board.listWordIndexes(word) as Slot, word);
    }
  }
  return board.isComplete();
}

test('two hundred levels of all languages are solved with words that everyone knows', () => {
  // The fixed seed draws the same levels in each run, 25 for each of the eight languages; one may
  // be drawn twice.
  const random = createRandom(2024);
  const unsolved: string[] = [];
  for (const { code } of Object.values(LANGUAGES)) {
    const lexicon = Lexicon.read(code);
    const puzzles = parseEpisodes(readFileSync(pathOf(code, 'levels'), 'utf8')).flat();
    for (let drawn = 0; drawn < 25; drawn++) {
      const number = Math.floor(random() * puzzles.length);
      const level = unfoldLevel(puzzles[number]!, number, lexicon);
      const vocabulary = lexicon.spell(level.base).filter((word) => lexicon.boardWords.has(word));
      const board = new BoardRules(level, level.tag === 'hard');
      if (!solve(board, vocabulary, level.opened ?? [])) unsolved.push(`${code} ${number + 1}`);
    }
  }
  expect(unsolved).toEqual([]);
});
