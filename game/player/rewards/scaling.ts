import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';
import type { BoosterAmounts, RewardRecord } from './RewardRecord';

/** From so much hard currency on, gifts of it shrink to this part. The most first. */
const CUTS: readonly [gold: number, factor: number][] = [
  [1000, 0.1],
  [600, 0.25],
  [300, 0.5],
];
const HARD_STEP = 5;
const NO_CUT = parseInterval('1 day');
const SMALL_CUT = parseInterval('3 days');

/** Gifts matter less to the rich; who has just paid gets the whole. The given record stays as it is. */
export function prepareRewardByRich(reward: RewardRecord, gold: number, minHard = 0): RewardRecord {
  if (!reward.hard && !reward.boosters && !reward.randomBoosters) return reward;
  const copy = setRandomBoostersReward(JSON.parse(JSON.stringify(reward)));
  const sincePayment = Date.now() - (vandrel.paymentsHistory.getLastPaymentTime() ?? -Infinity);
  if (!copy.hard || sincePayment < NO_CUT) return copy;
  const cuts = sincePayment < SMALL_CUT ? CUTS.slice(1) : CUTS;
  const factor = cuts.find(([from]) => gold >= from)?.[1] ?? 1;
  copy.hard = Math.max(HARD_STEP * Math.ceil((copy.hard * factor) / HARD_STEP), minHard);
  return copy;
}

/** Draws what a reward leaves to chance, in place. */
export function setRandomBoostersReward(reward: RewardRecord): RewardRecord {
  const { randomBoosters } = reward;
  if (!randomBoosters) return reward;
  const boosters: BoosterAmounts = {};
  for (let drawn = 0; drawn < randomBoosters.amount; drawn++) {
    const type = PseudoRandom.GET().choose(randomBoosters.types);
    if (type !== undefined) boosters[type] = (boosters[type] ?? 0) + 1;
  }
  reward.boosters = boosters;
  delete reward.randomBoosters;
  return reward;
}
