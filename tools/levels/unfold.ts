import { createHash } from 'node:crypto';
import type { Cell, LevelEntry } from '../../game/levels/model/LevelEntry';
import { placeWord } from '../../game/words/board/placeWord';
import type { Tag } from './curve';
import type { Lexicon } from './Lexicon';
import type { Board, Puzzle } from './puzzle';

/** The map reads the tag from the manifest, a person from the pack. */
export interface PackedLevel extends LevelEntry {
  tag?: Tag;
}

/** Every word of a crossword: its runs of two or more cells. */
export function findRuns(rows: readonly string[]): string[] {
  const columns = Array.from(rows[0] ?? '', (_, column) => rows.map((row) => row[column]).join(''));
  return [...rows, ...columns].flatMap((line) => line.split('.')).filter((run) => run.length > 1);
}

export const listAnswers = ({ rows, tag }: Board) => (tag === 'hard' ? rows : findRuns(rows));

/** The cells of each answer. */
export function placeAnswers(board: Board): Map<string, Cell[]> {
  const { rows, tag } = board;
  return new Map(
    listAnswers(board).map((word, row) => [
      word,
      tag === 'hard' ? Array.from(word, (_, column): Cell => [row, column]) : placeWord(rows, word),
    ]),
  );
}

export const countCells = ({ rows }: Board) => rows.join('').replaceAll('.', '').length;

const shortestOf = (words: readonly string[]) => Math.min(...words.map((word) => word.length));

/** A level outside the episodes, which teaches nothing. */
export const unfoldSpecial = (puzzle: Puzzle, lexicon: Lexicon): PackedLevel =>
  unfoldLevel(puzzle, Number.POSITIVE_INFINITY, lexicon);

/** The level as the game loads it. The first two lead the player straight on, and the very first one teaches. */
export function unfoldLevel(puzzle: Puzzle, number: number, lexicon: Lexicon): PackedLevel {
  const { wheel, rows, tag, coins, opened } = puzzle;
  const isHard = tag === 'hard';
  // The tutorial teaches the last word first, so that is a short one.
  const words = isHard ? rows : findRuns(rows).sort((a, b) => b.length - a.length || (a < b ? -1 : 1));
  // What is shorter than every word of the board can't be entered.
  const extra = lexicon
    .spell(wheel)
    .filter((word) => word.length >= shortestOf(words) && !words.includes(word));
  return {
    words,
    extra: extra.sort(),
    base: wheel,
    ...(isHard ? {} : { field: rows }),
    ...(coins.length ? { gold: coins } : {}),
    ...(opened.length ? { opened } : {}),
    ...(tag ? { tag } : {}),
    ...(number === 0 ? { tutorial: 'initial' } : {}),
    ...(number < 2 ? { skipVictoryWindow: true } : {}),
    // Found words and open cells of a save belong to this board and no other.
    puzzle_key: createHash('sha1')
      .update(`${lexicon.language.code}/${rows.join('/')}`)
      .digest('hex')
      .slice(0, 8),
  };
}
