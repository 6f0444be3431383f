import type { Random } from '../random';

/** The wheel and the bars leave a board less height than width, on every screen. */
export const MAX_COLUMNS = 10;
export const MAX_ROWS = 7;
/** How big the letters can be on a small phone, whose free area is one and three quarters as wide as high. */
const letterSize = (columns: number, rows: number) => Math.min(14 / columns, 8 / rows);

/** The working grid: the first word goes through its middle, and no word reaches its edge. */
const SIDE = 25;
const MIDDLE = 12;

const ACROSS = 1;
const DOWN = 2;
type Direction = typeof ACROSS | typeof DOWN;

interface Place {
  word: string;
  row: number;
  column: number;
  direction: Direction;
  crossings: number;
}

interface Box {
  top: number;
  left: number;
  bottom: number;
  right: number;
}

function boxOf({ word, row, column, direction }: Place): Box {
  const length = word.length - 1;
  const [height, width] = direction === DOWN ? [length, 0] : [0, length];
  return { top: row, left: column, bottom: row + height, right: column + width };
}

function join(a: Box, b: Box): Box {
  return {
    top: Math.min(a.top, b.top),
    left: Math.min(a.left, b.left),
    bottom: Math.max(a.bottom, b.bottom),
    right: Math.max(a.right, b.right),
  };
}

/** One try: words are laid one after the other, each at its best crossing. */
class Draft {
  private readonly letters: string[] = new Array(SIDE * SIDE).fill('');
  /** Which directions run through a cell. */
  private readonly directions = new Uint8Array(SIDE * SIDE);
  readonly places: Place[] = [];
  private box!: Box;

  constructor(firstWord: string, random: Random) {
    const start = MIDDLE - (firstWord.length >> 1);
    const isAcross = random() < 0.55;
    this.lay({
      word: firstWord,
      row: isAcross ? MIDDLE : start,
      column: isAcross ? start : MIDDLE,
      direction: isAcross ? ACROSS : DOWN,
      crossings: 0,
    });
  }

  private lay(place: Place): void {
    const step = place.direction === DOWN ? SIDE : 1;
    let cell = place.row * SIDE + place.column;
    for (const letter of place.word) {
      this.letters[cell] = letter;
      this.directions[cell]! |= place.direction;
      cell += step;
    }
    const box = boxOf(place);
    this.box = this.box ? join(this.box, box) : box;
    this.places.push(place);
  }

  /** How many words it would cross there; 0 when it can't lie there. */
  private countCrossings(word: string, row: number, column: number, direction: Direction): number {
    const [step, side] = direction === DOWN ? [SIDE, 1] : [1, SIDE];
    const end = direction === DOWN ? row + word.length : column + word.length;
    if (row < 1 || column < 1 || end >= SIDE - 1) return 0;
    const start = row * SIDE + column;
    if (this.letters[start - step] || this.letters[start + step * word.length]) return 0;
    let crossings = 0;
    for (let index = 0; index < word.length; index++) {
      const cell = start + step * index;
      if (this.letters[cell]) {
        // It may cross another word but not lie on one of its own direction, as "are" in "dare" would.
        if (this.letters[cell] !== word[index] || this.directions[cell]! & direction) return 0;
        crossings++;
      } else if (this.letters[cell + side] || this.letters[cell - side]) {
        return 0;
      }
    }
    return crossings;
  }

  /** Lays the word where the board stays small and many words cross. */
  add(word: string, random: Random): boolean {
    let best: Place | undefined;
    let bestScore = Number.NEGATIVE_INFINITY;
    for (const laid of this.places) {
      const direction = laid.direction === DOWN ? ACROSS : DOWN;
      for (let shared = 0; shared < laid.word.length; shared++) {
        for (let index = 0; index < word.length; index++) {
          if (laid.word[shared] !== word[index]) continue;
          const row = direction === DOWN ? laid.row - index : laid.row + shared;
          const column = direction === DOWN ? laid.column + shared : laid.column - index;
          const crossings = this.countCrossings(word, row, column, direction);
          if (!crossings) continue;
          const place: Place = { word, row, column, direction, crossings };
          const { top, left, bottom, right } = join(this.box, boxOf(place));
          const [columns, rows] = [right - left + 1, bottom - top + 1];
          if (columns > MAX_COLUMNS || rows > MAX_ROWS) continue;
          const size = letterSize(columns, rows) * 4 - columns * rows * 0.01;
          const score = size + crossings * 0.8 + random() * 0.7;
          if (score <= bestScore) continue;
          bestScore = score;
          best = place;
        }
      }
    }
    if (best) this.lay(best);
    return best !== undefined;
  }

  /** A word that has no place yet may find one once others lie. Returns the words that never found one. */
  addAll(words: readonly string[], random: Random): string[] {
    const waiting = [...words];
    for (let inVain = 0; waiting.length && inVain < waiting.length; ) {
      const word = waiting.shift()!;
      if (this.add(word, random)) {
        inVain = 0;
      } else {
        waiting.push(word);
        inVain++;
      }
    }
    return waiting;
  }

  get score(): number {
    const { top, left, bottom, right } = this.box;
    const [columns, rows] = [right - left + 1, bottom - top + 1];
    const crossings = this.places.reduce((sum, place) => sum + place.crossings, 0);
    return (
      this.places.length * 3 +
      letterSize(columns, rows) * 4 +
      (crossings / this.places.length) * 1.5 -
      Math.abs(columns - rows) * 0.1
    );
  }

  get rows(): string[] {
    const { top, left, bottom, right } = this.box;
    return Array.from({ length: bottom - top + 1 }, (_, row) => {
      const start = (top + row) * SIDE + left;
      return Array.from(
        { length: right - left + 1 },
        (_, column) => this.letters[start + column] || '.',
      ).join('');
    });
  }
}

export interface Crossword {
  /** Letters, "." where there is no cell. Every run of two or more cells is one of the words. */
  rows: string[];
  words: string[];
}

/** More tries than this make the letters less than three in a hundred bigger. */
const TRIES = 150;

/**
 * The first word always finds a place; those that don't are replaced from the reserve. None when every board that the
 * words make is known already.
 */
export function layCrossword(
  words: readonly string[],
  reserve: readonly string[],
  isKnown: (rows: readonly string[]) => boolean,
  random: Random,
): Crossword | undefined {
  const [first, ...others] = words;
  let best: Draft | undefined;
  let left: string[] = [];
  for (let turn = 0; turn < TRIES; turn++) {
    const chance = new Map(others.map((word) => [word, word.length + random() * 3]));
    const draft = new Draft(first!, random);
    const homeless = draft.addAll(
      [...others].sort((a, b) => chance.get(b)! - chance.get(a)!),
      random,
    );
    if ((best && draft.score <= best.score) || isKnown(draft.rows)) continue;
    best = draft;
    left = homeless;
  }
  if (left.length && reserve.length) {
    const placed = words.filter((word) => !left.includes(word));
    const next = [...placed, ...reserve.slice(0, left.length)];
    return layCrossword(next, reserve.slice(left.length), isKnown, random);
  }
  return best && { rows: best.rows, words: best.places.map(({ word }) => word) };
}
