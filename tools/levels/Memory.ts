import type { Puzzle } from './puzzle';
import { listAnswers } from './unfold';

/** A word weighs on the player's memory for so many levels, less with each. */
export const REMEMBERED_LEVELS = 200;
const RECENT_LEVELS = 10;
/** So long a player still has the look of a level before their eyes. */
export const VIVID_LEVELS = 5;

/** What the eye keeps of a board: how many cells lie side by side in each row, wherever they begin. */
export const drawShape = (rows: readonly string[]) =>
  rows.map((row) => (row.match(/[^.]+/g) ?? []).map((run) => run.length).join()).join('/');

/** Whether two wheels give much the same words: at most one letter of either is missing on the other. */
export function areWheelsAlike(a: string, b: string): boolean {
  const left = [...b];
  const missing = [...a].filter((letter) => {
    const index = left.indexOf(letter);
    if (index >= 0) left.splice(index, 1);
    return index < 0;
  });
  return Math.max(missing.length, left.length) <= 1;
}

/** The levels around the one that is being made, as the player remembers them. */
export class Memory {
  /** Number of the level that is being made. */
  private current = 0;
  private readonly puzzles: Puzzle[] = [];
  /** The numbers of the levels that ask for a word. */
  private readonly uses = new Map<string, number[]>();
  private readonly weights = new Map<string, number>();

  moveTo(level: number): void {
    this.current = level;
    this.weights.clear();
  }

  add(puzzle: Puzzle, level = this.current): void {
    this.puzzles[level] = puzzle;
    for (const word of listAnswers(puzzle)) this.uses.set(word, [...(this.uses.get(word) ?? []), level]);
    this.weights.clear();
  }

  private distanceTo(level: number): number {
    return Math.abs(this.current - level);
  }

  listNear(distance: number): Puzzle[] {
    const { current, puzzles } = this;
    return puzzles.slice(Math.max(0, current - distance), current + distance + 1).filter(Boolean);
  }

  private listRemembered(word: string): number[] {
    return (this.uses.get(word) ?? []).filter((level) => this.distanceTo(level) <= REMEMBERED_LEVELS);
  }

  isRecent(word: string): boolean {
    return (this.uses.get(word) ?? []).some((level) => this.distanceTo(level) <= RECENT_LEVELS);
  }

  /** How tired the player is of a word: 1 for a use just now, which fades, and a little for every use there is. */
  weigh(word: string): number {
    let weight = this.weights.get(word);
    if (weight === undefined) {
      weight = Math.sqrt(this.uses.get(word)?.length ?? 0) * 0.1;
      for (const level of this.listRemembered(word))
        weight += (1 - this.distanceTo(level) / REMEMBERED_LEVELS) ** 2;
      this.weights.set(word, weight);
    }
    return weight;
  }

  /** How many of these words stand together on each remembered board. */
  private listShared(words: readonly string[]): Map<number, number> {
    const shared = new Map<number, number>();
    for (const level of words.flatMap((word) => this.listRemembered(word))) {
      shared.set(level, (shared.get(level) ?? 0) + 1);
    }
    return shared;
  }

  /** The most of these words that stand together on one remembered board. */
  countShared(words: readonly string[]): number {
    return Math.max(0, ...this.listShared(words).values());
  }

  knowsShape(rows: readonly string[]): boolean {
    return this.listNear(VIVID_LEVELS).some((puzzle) => drawShape(puzzle.rows) === drawShape(rows));
  }

  knowsWheel(letters: string): boolean {
    return this.listNear(VIVID_LEVELS).some(({ wheel }) => areWheelsAlike(wheel, letters));
  }

  /** Whether a board of these words and a remembered one would feel like the same. */
  isRepetition(words: readonly string[]): boolean {
    return [...this.listShared(words)].some(
      ([level, count]) => count > Math.min(words.length, listAnswers(this.puzzles[level]!).length) / 2,
    );
  }
}
