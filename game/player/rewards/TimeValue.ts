import { INTERVALS, parseInterval } from '../../core/intervals';
import type { RewardMembers } from './RewardTypes';

const HARD_PER_HOUR = 8;

const toSeconds = (value: unknown) => (value ? parseInterval(String(value)) / 1000 : 0);

/** For kinds of reward that are a time, such as "2 hours": `registerReward('key', { ...TimeValue, receive })`. */
export const TimeValue = {
  getPrice: (value) => (HARD_PER_HOUR * toSeconds(value)) / INTERVALS.hour,
  sumValues: (value, sum) => `${Math.round((toSeconds(value) + toSeconds(sum)) / INTERVALS.minute)} minutes`,
} satisfies RewardMembers;
