import type { Cell } from '../../game/levels/model/LevelEntry';
import { placeWord } from '../../game/words/board/placeWord';
import { MAX_COLUMNS, MAX_ROWS } from './crossword';
import { canSpell } from './letters';
import { findRuns, type PackedLevel } from './unfold';

const MAX_WORDS = 12;

function isConnected(rows: readonly string[]): boolean {
  const cells = new Set(
    rows.flatMap((row, r) => [...row].flatMap((letter, c) => (letter === '.' ? [] : `${r},${c}`))),
  );
  const waiting = [...cells].slice(0, 1);
  for (const cell of waiting) {
    cells.delete(cell);
    const [row, column] = cell.split(',').map(Number) as [number, number];
    for (const next of [
      `${row + 1},${column}`,
      `${row - 1},${column}`,
      `${row},${column + 1}`,
      `${row},${column - 1}`,
    ]) {
      if (cells.delete(next)) waiting.push(next);
    }
  }
  return cells.size === 0;
}

function checkCrossword(field: readonly string[], words: readonly string[]): string[] {
  const faults: string[] = [];
  const width = field[0]?.length ?? 0;
  if (field.some((row) => row.length !== width)) faults.push('rows of different length');
  if (field.length > MAX_ROWS || width > MAX_COLUMNS)
    faults.push(`${width} x ${field.length} cells are too many`);
  const runs = findRuns(field).sort().join();
  if (runs !== [...words].sort().join()) faults.push(`the board reads ${runs}`);
  for (const word of words) if (!placeWord(field, word).length) faults.push(`${word} has no place`);
  if (!isConnected(field)) faults.push('not connected');
  return faults;
}

/** What makes a level unfit to be played; nothing when it is sound. */
export function checkLevel(level: PackedLevel): string[] {
  const { words, extra = [], base, field, gold = [], opened = [], tag } = level;
  const faults: string[] = [];
  if (new Set([...words, ...extra]).size < words.length + extra.length) faults.push('a word is listed twice');
  if (words.length < 3 || words.length > MAX_WORDS) faults.push(`${words.length} words`);
  const shortest = Math.min(...words.map((word) => word.length));
  for (const word of [...words, ...extra]) {
    if (!canSpell(base, word)) faults.push(`${word} can't be spelled`);
    if (word.length < shortest) faults.push(`${word} is too short to be entered`);
  }
  if (field) faults.push(...checkCrossword(field, words));
  if (tag === 'hard' && field) faults.push('a hard level has one word a line');

  const rows = field ?? words;
  const isCell = ([row, column]: Cell) => (rows[row]?.[column] ?? '.') !== '.';
  const marks = [...gold, ...opened];
  if (!marks.every(isCell)) faults.push('a coin or an open letter lies beside the board');
  if (new Set(marks.map(String)).size < marks.length) faults.push('two marks on one cell');
  if (!level.puzzle_key) faults.push('no key for its saves');
  return faults;
}
