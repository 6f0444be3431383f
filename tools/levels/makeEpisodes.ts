import { createRandom } from '../random';
import { buildPuzzle } from './buildPuzzle';
import { FAVOURED_LEVELS, type LevelPlan, planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE, WHEEL_SIZES } from './languages';
import { sortLetters } from './letters';
import { Memory } from './Memory';
import { Pool } from './Pool';
import { type Puzzle, parsePuzzle } from './puzzle';
import { listAnswers } from './unfold';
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
  for (const allowsRarerWords of new Set([plan.allowsRarerWords, true])) {
    for (const recentWords of [0, 1, 2]) {
      for (const wheel of wheels) yield { ...plan, ...wheel, recentWords, allowsRarerWords };
    }
  }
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
      for (const wheel of pool.list(plan, isWelcome)) {
        const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
        if (!puzzle) continue;
        pool.use(wheel);
        return puzzle;
      }
    }
    throw new Error(`${language.code}: no wheel for level ${wish.number + 1}. Lengthen its board.txt`);
  };
  const make = (plan: LevelPlan): Puzzle => {
    const puzzle = lessons[plan.number] ?? search(plan);
    memory.add(listAnswers(puzzle));
    if (tiringLetters?.test(puzzle.wheel)) lastTiring = plan.number;
    return puzzle;
  };
  for (let start = 0; start < plans.length; start += LEVELS_PER_EPISODE) {
    yield plans.slice(start, start + LEVELS_PER_EPISODE).map(make);
  }
}
