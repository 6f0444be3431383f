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

/** The levels so far, as the player remembers them. */
export class Memory {
  private levels = 0;
  private readonly vivid: Puzzle[] = [];
  /** The numbers of the levels that asked for a word, the last one first. */
  private readonly uses = new Map<string, number[]>();
  private readonly weights = new Map<string, number>();

  add(puzzle: Puzzle): void {
    for (const word of listAnswers(puzzle))
      this.uses.set(word, [this.levels, ...(this.uses.get(word) ?? [])]);
    this.vivid.push(puzzle);
    if (this.vivid.length > VIVID_LEVELS) this.vivid.shift();
    this.levels++;
    this.weights.clear();
  }

  private listRemembered(word: string): number[] {
    const uses = this.uses.get(word) ?? [];
    const end = uses.findIndex((level) => this.levels - level > REMEMBERED_LEVELS);
    return end < 0 ? uses : uses.slice(0, end);
  }

  isRecent(word: string): boolean {
    const last = this.uses.get(word)?.[0];
    return last !== undefined && this.levels - last <= RECENT_LEVELS;
  }

  /** How tired the player is of a word: 1 for a use just now, which fades, and a little for every use there was. */
  weigh(word: string): number {
    let weight = this.weights.get(word);
    if (weight === undefined) {
      weight = Math.sqrt(this.uses.get(word)?.length ?? 0) * 0.1;
      for (const level of this.listRemembered(word))
        weight += (1 - (this.levels - level) / REMEMBERED_LEVELS) ** 2;
      this.weights.set(word, weight);
    }
    return weight;
  }

  /** The most of these words that stood together on one remembered board. */
  countShared(words: readonly string[]): number {
    const shared = new Map<number, number>();
    for (const level of words.flatMap((word) => this.listRemembered(word))) {
      shared.set(level, (shared.get(level) ?? 0) + 1);
    }
    return Math.max(0, ...shared.values());
  }

  knowsShape(rows: readonly string[]): boolean {
    return this.vivid.some((puzzle) => drawShape(puzzle.rows) === drawShape(rows));
  }

  knowsWheel(letters: string): boolean {
    return this.vivid.some(({ wheel }) => areWheelsAlike(wheel, letters));
  }

  /** Whether a board of these words would feel like one that the player has solved. */
  isRepetition(words: readonly string[]): boolean {
    return this.countShared(words) > words.length / 2;
  }
}
