import { availables } from '../../page/tables';
import type { Random } from '../random';
import { type Language, LEVELS_PER_EPISODE } from './languages';

export type Tag = 'hard' | 'bonus';

/** What a level shall be like, from its place in the language. */
export interface LevelPlan {
  /** From 0, over all episodes. */
  number: number;
  wheelSize: number;
  /** From 0 for the easiest wheel of this size to 1 for the hardest. */
  effort: number;
  wordCount: number;
  leastWords: number;
  /** A bonus level, which pays a coin for each cell, has as many as the other crosswords of its episode. */
  leastCells: number;
  /** Whether the wheel should have a word that uses every letter. */
  isWhole: boolean;
  /** At most this share of the board's words is of the shortest length. */
  shortShare: number;
  /** At most so many words of the board are known to adults only. */
  rarerWords: number;
  /** How many answers of the last ten levels may come again. */
  recentWords: number;
  /** The fullest of so many boards is taken. */
  choice: number;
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

/** From here on a level has a race for the first letter of the score bar. */
export const FIRST_RACE = availables.SCORE_BAR.actualLevel - 1;
/** Until here the game teaches, and nothing is left to chance. */
export const TAUGHT_LEVELS = 30;
/** Until here a player is a beginner: boards may be small, and hold only words that everyone uses. */
export const BEGINNER_LEVELS = 300;
/** Where there are too few words that use a whole wheel, these levels are served first. */
export const FAVOURED_LEVELS = 1000;
const FAVOURED_SHARE = 0.85;
/** After the beginners' levels a board may hold one rarer word, and after so many levels another one. */
const LEVELS_PER_RARER_WORD = 150;
/** After the lessons at most half of a board's words are of the shortest length. */
const MOST_SHORT_WORDS = 0.5;
/** A bonus level lasts two minutes. */
export const MOST_BONUS_WORDS = 9;
/** It pays a coin for each cell. */
const BONUS_CHOICE = 8;

function findTag(episode: number, index: number): Tag | undefined {
  if (index === BONUS_LEVEL) return 'bonus';
  const isHard = (index === SECOND_HARD_LEVEL && episode > 0) || (index === FIRST_HARD_LEVEL && episode > 2);
  return isHard ? 'hard' : undefined;
}

/** Grows over the game and within an episode: the levels that want most get the biggest wheels. */
function measureWish(number: number, total: number, random: Random): number {
  const grown = 0.6 * Math.min(1, number / 450) + 0.95 * (number / total);
  return grown + SAW[number % LEVELS_PER_EPISODE]! * 10 + random();
}

/**
 * How many levels get the three bigger sizes after the lessons. Words that use a whole wheel are rare, so there are as
 * many levels of a size as it has such words; what is still missing is shared by the two biggest sizes.
 */
function countSizes(total: number, wholeWords: readonly number[]): [number, number, number] {
  const [, small = 0, middle = 0, big = 0] = wholeWords;
  const levels = total - TAUGHT_LEVELS;
  // Small wheels are a rest between bigger ones, never the rule. Of all sizes some are left over for the choice.
  const smallLevels = Math.max(0, Math.min(small * 0.9 - TAUGHT_LEVELS, total * 0.2));
  const sum = smallLevels + (middle + big) * 0.95;
  const scale = Math.min(1, levels / sum);
  const missing = Math.max(0, levels - sum);
  const smallCount = Math.round(smallLevels * scale);
  const middleCount = Math.round(middle * 0.95 * scale + missing / 2);
  return [smallCount, middleCount, levels - smallCount - middleCount];
}

/** The wheel size of each level, against the smallest one. */
function chooseSizes(total: number, wholeWords: readonly number[], random: Random): number[] {
  const lessons = Array.from({ length: TAUGHT_LEVELS }, (_, number) => (number < FIRST_RACE ? 0 : 1));
  const [small, middle] = countSizes(total, wholeWords);
  const wishes = Array.from({ length: total }, (_, number) => measureWish(number, total, random));
  const modest = wishes.slice(TAUGHT_LEVELS).sort((a, b) => a - b);
  return wishes.map((wish, number) => {
    if (number < TAUGHT_LEVELS) return lessons[number]!;
    if (wish < modest[small]!) return 1;
    return wish < modest[small + middle]! ? 2 : 3;
  });
}

/** Three words at first, soon six, ten in the end; fewer on the levels that let go. */
function countWords(number: number, progress: number, tag?: Tag): number {
  const grown = 3 + Math.min(6.5, Math.log2(1 + number / 5) * 0.85) + progress * 1.5;
  const wanted = grown + (tag === 'bonus' ? 1 : 0) + SAW[number % LEVELS_PER_EPISODE]! * 15;
  return Math.round(Math.min(tag === 'bonus' ? MOST_BONUS_WORDS : 12, Math.max(3, wanted)));
}

function countLeastWords(number: number, { raceWords }: Language, tag?: Tag): number {
  if (number < FIRST_RACE) return 3;
  const grown = number < BEGINNER_LEVELS / 2 ? 4 : number < BEGINNER_LEVELS ? 5 : 6;
  const least = number < TAUGHT_LEVELS ? raceWords : grown;
  return tag === 'hard' ? Math.max(5, least + 1) : least;
}

/** Hands out the whole words of one size: to the favoured levels first, and what is left evenly to the others. */
function shareWholeWords(plans: readonly LevelPlan[], amount: number): void {
  const favoured = plans.filter(({ number }) => number < FAVOURED_LEVELS);
  const others = plans.slice(favoured.length);
  const first = Math.min(amount, favoured.length * Math.max(FAVOURED_SHARE, amount / plans.length));
  for (const [group, given] of [
    [favoured, first],
    [others, amount - first],
  ] as const) {
    const share = Math.max(0, given / group.length);
    for (const [place, plan] of group.entries()) {
      plan.isWhole =
        plan.number < BEGINNER_LEVELS || Math.floor((place + 1) * share) > Math.floor(place * share);
    }
  }
}

export function countRarerWords(number: number): number {
  return number < BEGINNER_LEVELS ? 0 : 1 + Math.floor((number - BEGINNER_LEVELS) / LEVELS_PER_RARER_WORD);
}

/** `wholeWords`: for each wheel size, how many words use all of it. */
export function planLevels(language: Language, wholeWords: readonly number[], random: Random): LevelPlan[] {
  const { episodes, smallestWheel, biggestWheel } = language;
  const total = episodes * LEVELS_PER_EPISODE;
  const sizes = chooseSizes(total, wholeWords, random);
  const plans = Array.from({ length: total }, (_, number): LevelPlan => {
    const progress = number / total;
    const index = number % LEVELS_PER_EPISODE;
    const tag = findTag(Math.floor(number / LEVELS_PER_EPISODE), index);
    const wheelSize = smallestWheel + sizes[number]!;
    const wordCount = countWords(number, progress, tag);
    // A bonus level is the feast of its episode: it never misses a word.
    const missingWords = tag === 'bonus' ? 0 : language.missingWords;
    const leastWords = Math.max(countLeastWords(number, language, tag), wordCount - missingWords);
    return {
      number,
      wheelSize,
      effort: number < 4 * LEVELS_PER_EPISODE ? 0 : SAW[index]!,
      wordCount: Math.max(leastWords, wordCount),
      leastWords,
      leastCells: 0,
      isWhole: true,
      // The smallest wheels spell little else.
      shortShare: number < TAUGHT_LEVELS ? 1 : MOST_SHORT_WORDS,
      rarerWords: countRarerWords(number),
      recentWords: 0,
      choice: tag === 'bonus' ? BONUS_CHOICE : 1,
      tag,
    };
  });
  // Every size is walked from its easiest wheel to its hardest.
  for (let size = smallestWheel; size <= biggestWheel; size++) {
    const same = plans.filter(({ wheelSize }) => wheelSize === size);
    for (const [place, plan] of same.entries()) plan.effort += place / same.length;
    shareWholeWords(same, wholeWords[size - smallestWheel]!);
  }
  return plans;
}
