import { createRandom } from '../random';
import { buildPuzzle } from './buildPuzzle';
import { FAVOURED_LEVELS, type LevelPlan, planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE, WHEEL_SIZES } from './languages';
import { sortLetters } from './letters';
import { Memory } from './Memory';
import { Pool } from './Pool';
import { type Puzzle, parsePuzzle } from './puzzle';
import { countCells } from './unfold';
import { type Wheel, WheelFinder } from './wheels';

/** By the wheel's size: one with fewer words seldom makes a level, so the plan does not count on it. */
const RICH_WHEEL = [3, 6, 7, 7];
/** So many levels lie between two wheels with one of the language's tiring letters. */
const LEVELS_OF_REST = 3;

/** A bonus level pays a coin for each cell: the fullest of so many boards is taken. */
const BONUS_CHOICE = 8;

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

function averageCells(episode: readonly Puzzle[]): number {
  const crosswords = episode.filter(({ tag }) => !tag);
  return crosswords.reduce((sum, puzzle) => sum + countCells(puzzle), 0) / crosswords.length;
}

/** All levels of a language in their order; the same ones each time. */
export function* makeEpisodes(lexicon: Lexicon): Generator<Puzzle[]> {
  const random = createRandom(1);
  const memory = new Memory();
  const { language } = lexicon;
  const { smallestWheel, tiringLetters } = language;
  const finders = Array.from(
    { length: WHEEL_SIZES },
    (_, index) => new WheelFinder(lexicon, smallestWheel + index),
  );
  const plans = planLevels(
    language,
    finders.map(
      ({ whole }, size) => whole.filter(({ boardWords }) => boardWords.length >= RICH_WHEEL[size]!).length,
    ),
    random,
  );
  const pools = finders.map((finder, index) => {
    const wanted = plans.filter(({ wheelSize }) => wheelSize === smallestWheel + index).length;
    return {
      whole: new Pool(finder.whole, language, memory),
      padded: new Pool(finder.findPadded(wanted + FAVOURED_LEVELS), language, memory),
    };
  });
  const lessons = language.lessons.map(parsePuzzle);
  const taught = new Set(lessons.map(({ wheel }) => sortLetters(wheel)));
  let lastTiring = -LEVELS_OF_REST - 1;

  const search = (wish: LevelPlan): Puzzle => {
    const isRested = wish.number - lastTiring > LEVELS_OF_REST;
    const isWelcome = ({ letters }: Wheel) =>
      !taught.has(letters) && (isRested || !tiringLetters?.test(letters));
    for (const plan of concede(wish, smallestWheel + WHEEL_SIZES - 1)) {
      const pool = pools[plan.wheelSize - smallestWheel]![plan.isWhole ? 'whole' : 'padded'];
      const found: { wheel: Wheel; puzzle: Puzzle }[] = [];
      for (const wheel of pool.list(plan, isWelcome)) {
        const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
        if (puzzle) found.push({ wheel, puzzle });
        if (found.length >= (plan.tag === 'bonus' ? BONUS_CHOICE : 1)) break;
      }
      const [fullest] = found.sort((a, b) => countCells(b.puzzle) - countCells(a.puzzle));
      if (!fullest) continue;
      pool.use(fullest.wheel);
      return fullest.puzzle;
    }
    throw new Error(`${language.code}: no wheel for level ${wish.number + 1}. Lengthen its board.txt`);
  };
  const make = (plan: LevelPlan): Puzzle => {
    const puzzle = lessons[plan.number] ?? search(plan);
    memory.add(puzzle);
    if (tiringLetters?.test(puzzle.wheel)) lastTiring = plan.number;
    return puzzle;
  };
  for (let start = 0; start < plans.length; start += LEVELS_PER_EPISODE) {
    const episode: Puzzle[] = [];
    for (const plan of plans.slice(start, start + LEVELS_PER_EPISODE)) {
      episode.push(make(plan.tag === 'bonus' ? { ...plan, leastCells: averageCells(episode) } : plan));
    }
    yield episode;
  }
}
