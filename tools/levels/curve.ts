import { type Language, LEVELS_PER_EPISODE, WHEEL_SIZES } from './languages';
import type { Random } from './random';

export type Tag = 'hard' | 'bonus';

/** What a level shall be like, from its place in the language. */
export interface LevelPlan {
  /** From 0, over all episodes. */
  number: number;
  wheelSize: number;
  /** From 0 for the easiest wheel of this size to 1 for the hardest. */
  effort: number;
  wordCount: number;
  shortestWord: number;
  tag?: Tag;
}

/**
 * A level's place on the difficulty curve, against the place of its episode: it rises, lets go twice, is hardest at
 * the tagged levels and ends with a generous bonus.
 */
const SAW = [-0.05, -0.03, 0, 0.01, 0.03, -0.04, 0, 0.02, 0.05, -0.04, -0.01, 0.01, 0.03, 0.05, -0.02];
const SECOND_HARD_LEVEL = 13;
const FIRST_HARD_LEVEL = 8;
const BONUS_LEVEL = 14;

/** Until here the game teaches, and nothing is left to chance. */
const TAUGHT_LEVELS = 30;

function findTag(episode: number, index: number): Tag | undefined {
  if (index === BONUS_LEVEL) return 'bonus';
  const isHard = (index === SECOND_HARD_LEVEL && episode > 0) || (index === FIRST_HARD_LEVEL && episode > 2);
  return isHard ? 'hard' : undefined;
}

/** Against the smallest wheel of the language. */
function chooseSize(number: number, progress: number, random: Random): number {
  if (number < 6) return 0;
  if (number < TAUGHT_LEVELS) return 1;
  const wanted = 1.05 + 0.6 * Math.min(1, number / 450) + 0.95 * progress;
  const size = Math.round(wanted + SAW[number % LEVELS_PER_EPISODE]! * 10 + random() - 0.5);
  return Math.min(WHEEL_SIZES - 1, Math.max(0, size));
}

/** Three words at first, soon six, ten in the end; fewer on the levels that let go. */
function countWords(number: number, progress: number, tag?: Tag): number {
  if (number === 0) return 3;
  const grown = 3 + Math.min(6.5, Math.log2(1 + number / 5) * 0.85) + progress * 1.5;
  const wanted = grown + (tag === 'bonus' ? 1 : 0) + SAW[number % LEVELS_PER_EPISODE]! * 15;
  return Math.round(Math.min(12, Math.max(3, wanted)));
}

export function planLevels({ episodes, smallestWheel, shortestWord }: Language, random: Random): LevelPlan[] {
  const total = episodes * LEVELS_PER_EPISODE;
  const plans = Array.from({ length: total }, (_, number): LevelPlan => {
    const progress = number / total;
    const index = number % LEVELS_PER_EPISODE;
    const tag = findTag(Math.floor(number / LEVELS_PER_EPISODE), index);
    const wheelSize = smallestWheel + chooseSize(number, progress, random);
    return {
      number,
      wheelSize,
      effort: number < 4 * LEVELS_PER_EPISODE ? 0 : SAW[index]!,
      wordCount: countWords(number, progress, tag),
      // Late in the game a big wheel has words enough without the shortest ones.
      shortestWord: shortestWord + (progress > 0.6 && wheelSize > smallestWheel + 1 ? 1 : 0),
      tag,
    };
  });
  // Every size is walked from its easiest wheel to its hardest.
  for (let size = smallestWheel; size < smallestWheel + WHEEL_SIZES; size++) {
    const same = plans.filter(({ wheelSize }) => wheelSize === size);
    for (const [place, plan] of same.entries()) plan.effort += place / same.length;
  }
  return plans;
}
