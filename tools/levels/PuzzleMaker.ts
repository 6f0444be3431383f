import { createRandom, type Random } from '../random';
import { buildPuzzle, mayStay } from './buildPuzzle';
import { FAVOURED_LEVELS, type LevelPlan } from './curve';
import type { Lexicon } from './Lexicon';
import { type Language, LEVELS_PER_EPISODE } from './languages';
import { sortLetters } from './letters';
import { Memory } from './Memory';
import { Pool } from './Pool';
import type { Puzzle } from './puzzle';
import { countCells } from './unfold';
import { type Wheel, WheelFinder } from './wheels';

/** By the wheel's size: one with fewer words seldom makes a level, so the plan does not count on it. */
const RICH_WHEEL = [3, 6, 7, 7];
/** So many levels lie between two wheels with one of the language's tiring letters. */
const LEVELS_OF_REST = 3;

/** The plan itself, then what to give up when no wheel fits it, the smallest loss first. */
function* concede(plan: LevelPlan, biggestWheel: number): Generator<LevelPlan> {
  const { number, wheelSize, isWhole } = plan;
  // The first episodes keep to their small wheels.
  const isEarly = number < 2 * LEVELS_PER_EPISODE;
  const sizes = [wheelSize, wheelSize + 1, ...(isEarly ? [] : [wheelSize + 2, wheelSize - 1])].filter(
    (size) => size <= biggestWheel,
  );
  const kinds = [isWhole, !isWhole];
  // Early on a word of the whole wheel matters more than the wheel's size; later the whole ones must last.
  const wheels =
    number < FAVOURED_LEVELS
      ? kinds.flatMap((isWhole) => sizes.map((wheelSize) => ({ isWhole, wheelSize })))
      : sizes.flatMap((wheelSize) => kinds.map((isWhole) => ({ isWhole, wheelSize })));
  // Nine words of a bonus level can't always fill as many cells as twelve of its neighbours.
  for (const leastCells of [1, 0.95, 0.9].map((share) => plan.leastCells * share)) {
    for (const recentWords of [0, 1, 2]) {
      for (const wheel of wheels) yield { ...plan, ...wheel, recentWords, leastCells };
    }
  }
}

/** `wholeWords`: for each wheel size, how many words use all of it. */
export type Planner = (language: Language, wholeWords: readonly number[], random: Random) => LevelPlan[];

/** Makes the planned puzzles for one player, who remembers those around each; every wheel comes once. */
export class PuzzleMaker {
  readonly plans: readonly LevelPlan[];
  private readonly random;
  private readonly memory = new Memory();
  private readonly pools: readonly { whole: Pool; padded: Pool }[];
  private readonly kept: readonly (Puzzle | undefined)[];
  /** Sorted letters of wheels that are not to come. */
  private readonly taken: Set<string>;

  constructor(
    private readonly lexicon: Lexicon,
    seed: number,
    planLevels: Planner,
    /** What is there already, in the order of the plans. */
    stored: readonly Puzzle[] = [],
    known: readonly Puzzle[] = [],
  ) {
    const { language } = lexicon;
    const { smallestWheel, biggestWheel } = language;
    const { memory } = this;
    this.random = createRandom(seed);
    const finders = Array.from(
      { length: biggestWheel - smallestWheel + 1 },
      (_, index) => new WheelFinder(lexicon, smallestWheel + index),
    );
    const plans = planLevels(
      language,
      finders.map(
        ({ whole }, size) => whole.filter(({ boardWords }) => boardWords.length >= RICH_WHEEL[size]!).length,
      ),
      this.random,
    );
    this.plans = plans;
    this.pools = finders.map((finder, index) => {
      const wanted = plans.filter(({ wheelSize }) => wheelSize === smallestWheel + index).length;
      return {
        whole: new Pool(finder.whole, language, memory),
        padded: new Pool(finder.findPadded(wanted + FAVOURED_LEVELS), language, memory),
      };
    });
    this.taken = new Set(known.map(({ wheel }) => sortLetters(wheel)));
    this.kept = plans.map((plan, place) => {
      const puzzle = stored[place];
      if (!puzzle || !mayStay(puzzle, plan, lexicon) || !this.take(puzzle)) return undefined;
      memory.add(puzzle, place);
      return puzzle;
    });
  }

  /** Each wheel comes once. */
  private take({ wheel }: Puzzle): boolean {
    const letters = sortLetters(wheel);
    const isNew = !this.taken.has(letters);
    this.taken.add(letters);
    return isNew;
  }

  /** The puzzle for the plan at this place: the stored one, or a new one where that has to go. */
  make(place: number, leastCells = 0): Puzzle {
    const kept = this.kept[place];
    if (kept) return kept;
    this.memory.moveTo(place);
    const puzzle = this.search({ ...this.plans[place]!, leastCells });
    this.memory.add(puzzle);
    this.take(puzzle);
    return puzzle;
  }

  private search(wish: LevelPlan): Puzzle {
    const { lexicon, memory, random, taken } = this;
    const { code, smallestWheel, biggestWheel, tiringLetters } = lexicon.language;
    const isRested = !memory.listNear(LEVELS_OF_REST).some(({ wheel }) => tiringLetters?.test(wheel));
    const isWelcome = ({ letters }: Wheel) =>
      !taken.has(letters) && (isRested || !tiringLetters?.test(letters));
    for (const plan of concede(wish, biggestWheel)) {
      const pool = this.pools[plan.wheelSize - smallestWheel]![plan.isWhole ? 'whole' : 'padded'];
      const found: Puzzle[] = [];
      for (const wheel of pool.list(plan, isWelcome)) {
        const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
        if (puzzle) found.push(puzzle);
        if (found.length >= plan.choice) break;
      }
      const [fullest] = found.sort((a, b) => countCells(b) - countCells(a));
      if (fullest) return fullest;
    }
    throw new Error(`${code}: no wheel for a level like ${wish.number + 1}. Lengthen its board.txt`);
  }
}
