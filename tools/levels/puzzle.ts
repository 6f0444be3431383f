import type { Cell } from '../../game/levels/model/LevelEntry';
import type { Tag } from './curve';

/** What is stored of a level; all else follows from it and the word lists (`unfold.ts`). */
export interface Puzzle {
  /** The letters in their order round the wheel. */
  wheel: string;
  /** A crossword, "." where it has no cell; on a hard level one word a row. */
  rows: string[];
  tag?: Tag;
  coins: Cell[];
  opened: Cell[];
}

// Twelve rows at most: one character says it.
const formatCells = (cells: Cell[]) => cells.map((cell) => cell.map((place) => place.toString(36)).join(''));
const parseCells = (text: string) =>
  text.split(',').map((cell): Cell => [Number.parseInt(cell[0]!, 36), Number.parseInt(cell[1]!, 36)]);

/** What the words of a puzzle are and where they stand. */
export type Board = Pick<Puzzle, 'rows' | 'tag'>;

/** One line, which a person can read and play: "teas east/..e./tea." */
export function formatPuzzle({ wheel, rows, tag, coins, opened }: Puzzle): string {
  const parts = [wheel, rows.join('/'), tag];
  if (coins.length) parts.push(`coins=${formatCells(coins)}`);
  if (opened.length) parts.push(`open=${formatCells(opened)}`);
  return parts.filter(Boolean).join(' ');
}

export function parsePuzzle(line: string): Puzzle {
  const [wheel, rows, ...rest] = line.split(' ');
  if (!wheel || !rows) throw new Error(`Not a puzzle: "${line}"`);
  const puzzle: Puzzle = { wheel, rows: rows.split('/'), coins: [], opened: [] };
  for (const part of rest) {
    if (part === 'hard' || part === 'bonus') puzzle.tag = part;
    else if (part.startsWith('coins=')) puzzle.coins = parseCells(part.slice('coins='.length));
    else if (part.startsWith('open=')) puzzle.opened = parseCells(part.slice('open='.length));
    else throw new Error(`Unknown part "${part}" of the puzzle "${line}"`);
  }
  return puzzle;
}

/** A pack outside the episodes has its name above its levels: "screenshots:". */
export function formatPacks(packs: ReadonlyMap<string, Puzzle[]>): string {
  return [...packs]
    .map(([name, puzzles]) => `${name}:\n${puzzles.map(formatPuzzle).join('\n')}\n`)
    .join('\n');
}

export function parsePacks(text: string): Map<string, Puzzle[]> {
  return new Map(
    text
      .trim()
      .split('\n\n')
      .filter(Boolean)
      .map((pack) => {
        const [heading, ...lines] = pack.split('\n');
        if (!heading!.endsWith(':')) throw new Error(`"${heading}" is no heading of a pack`);
        return [heading!.slice(0, -1), lines.map(parsePuzzle)];
      }),
  );
}

/** Episodes are parted by an empty line. */
export function formatEpisodes(episodes: Puzzle[][]): string {
  return episodes.map((puzzles) => `${puzzles.map(formatPuzzle).join('\n')}\n`).join('\n');
}

export function parseEpisodes(text: string): Puzzle[][] {
  return text
    .trim()
    .split('\n\n')
    .filter(Boolean)
    .map((episode) => episode.split('\n').map(parsePuzzle));
}
