import { createRandom, type Random } from '../random';
import { buildPuzzle } from './buildPuzzle';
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
  const isFixed = number < 2 * LEVELS_PER_EPISODE;
  const sizes = [wheelSize, wheelSize + 1, wheelSize + 2, wheelSize - 1].filter(
    (size, place, all) => all.indexOf(size) === place && size <= biggestWheel && (!isFixed || !place),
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

/** Makes the planned puzzles for one player, who remembers them; each wheel comes once. */
export class PuzzleMaker {
  readonly plans: readonly LevelPlan[];
  private readonly random;
  private readonly memory = new Memory();
  private readonly pools: readonly { whole: Pool; padded: Pool }[];
  private made = 0;
  private lastTiring = -LEVELS_OF_REST - 1;

  constructor(
    private readonly lexicon: Lexicon,
    seed: number,
    planLevels: Planner,
    /** Sorted letters of wheels that are not to come. */
    private readonly taken: ReadonlySet<string>,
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
  }

  make(plan: LevelPlan): Puzzle {
    const puzzle = this.search(plan);
    this.add(puzzle);
    return puzzle;
  }

  /** The player has seen it too. */
  add(puzzle: Puzzle): void {
    this.memory.add(puzzle);
    if (this.lexicon.language.tiringLetters?.test(puzzle.wheel)) this.lastTiring = this.made;
    this.made++;
  }

  private search(wish: LevelPlan): Puzzle {
    const { lexicon, memory, random, taken } = this;
    const { code, smallestWheel, biggestWheel, tiringLetters } = lexicon.language;
    const isRested = this.made - this.lastTiring > LEVELS_OF_REST;
    const isWelcome = ({ letters }: Wheel) =>
      !taken.has(letters) && (isRested || !tiringLetters?.test(letters));
    for (const plan of concede(wish, biggestWheel)) {
      const pool = this.pools[plan.wheelSize - smallestWheel]![plan.isWhole ? 'whole' : 'padded'];
      const found: { wheel: Wheel; puzzle: Puzzle }[] = [];
      for (const wheel of pool.list(plan, isWelcome)) {
        const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
        if (puzzle) found.push({ wheel, puzzle });
        if (found.length >= plan.choice) break;
      }
      const [fullest] = found.sort((a, b) => countCells(b.puzzle) - countCells(a.puzzle));
      if (!fullest) continue;
      pool.use(fullest.wheel);
      return fullest.puzzle;
    }
    throw new Error(`${code}: no wheel for a level like ${wish.number + 1}. Lengthen its board.txt`);
  }
}

export const listWheels = (puzzles: readonly Puzzle[]) =>
  new Set(puzzles.map(({ wheel }) => sortLetters(wheel)));
