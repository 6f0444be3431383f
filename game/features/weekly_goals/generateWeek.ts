/*
 * Draws the goals of a whole week from the week's number. For each day the types are first
 * filtered by `isOffered`, then each gets a target and data from `drawGoal`, and only then are the
 * day's goals picked from them. All draws share one seeded generator, so one draw more, or in
 * another place, changes what follows it.
 */
import { PseudoRandom } from '../../core/PseudoRandom';
import { Flags } from '../../player/Flags';
import { vandrel } from '../../vandrel';
import { DAYS_A_WEEK } from './calendar';
import type { StoredGoal } from './goalsRecord';
import { type GoalType, getValues, ofDay, type TargetSpec } from './goalTypes';

export const DAILY_AMOUNT = 5;

/**
 * `onceTasksDays` gives the drawn day, by the id of the type.
 */
interface DrawnWeek {
  days: StoredGoal[][];
  onceTasksDays: Record<number, number>;
}

/** The goals of each day. Players who may have the same types get the same week, so the order of the draws is fixed. */
export function generateWeek(types: readonly GoalType[], week: number): DrawnWeek {
  const random = PseudoRandom.GET();
  random.seed(week);
  // A type drawn for a day on which it is not offered is missing that week, unless it is also
  // constant.
  const onceTasksDays = Object.fromEntries(
    types.filter(({ once }) => once).map(({ id }) => [id, random.random(DAYS_A_WEEK)]),
  );
  const days = Array.from({ length: DAYS_A_WEEK }, (_, day) => {
    const candidates = types
      .filter((type) => isOffered(type, day))
      .map((type) => ({ type, goal: drawGoal(type, day) }));
    const chosen = [
      ...candidates.filter(({ type }) => type.constant),
      ...candidates.filter(({ type }) => !type.constant && onceTasksDays[type.id] === day),
    ];
    const others = candidates.filter(({ type }) => !type.constant && !type.once);
    if (chosen.length < DAILY_AMOUNT && others.length) {
      // A seed for each day, 123 for day 3 of week 12, keeps this choice apart from the number of
      // draws made before it.
      random.seed(10 * week + day);
      chosen.push(...random.chooseN(others, DAILY_AMOUNT - chosen.length));
    }
    // A sixth would be read back as a goal of the next day.
    return chosen.slice(0, DAILY_AMOUNT).map(({ goal }) => goal);
  });
  return { days, onceTasksDays };
}

function isOffered(type: GoalType, day: number): boolean {
  const { config, user, flags } = vandrel;
  if (type.require && !config.features.includes(type.require)) return false;
  if (type.available && !user.checkAvailable(config.availables[type.available])) return false;
  if (type.name === 'MAKE_PURCHASE' && flags.monetization !== Flags.MONETIZATION_REGULAR) return false;
  if (type.excludeTypes?.includes(config.type)) return false;
  // A type without data gives undefined here and passes. An empty list means that the language has
  // no values, and the type is left out.
  return (type.days?.includes(day) ?? true) && getValues(type)?.length !== 0;
}

/**
 * The 0 says that the goal is not collected yet. A type without `generate` gets the target 1.
 */
function drawGoal(type: GoalType, day: number): StoredGoal {
  const target = drawTarget(ofDay(type.generate, day) ?? 1);
  const data = PseudoRandom.GET().choose(getValues(type) ?? []);
  return data === undefined ? [type.id, target, 0] : [type.id, target, 0, data];
}

/**
 * Rounds to the nearest multiple of the step: with a step of 5, a draw of 13 becomes 15.
 */
function drawTarget(spec: TargetSpec): number {
  if (typeof spec === 'number') return spec;
  const { random, step = 1 } = spec;
  return Math.round(PseudoRandom.GET().random(...random) / step) * step;
}
