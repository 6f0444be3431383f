import type { Availables } from '../../core/config';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import type { ForceConfig } from '../../tutorials';

/** Rewards name boosters by what they are worth, so that every game can give its own. */
export const BOOSTER_TYPES = {
  CHEAP: 'cheap',
  MEDIUM: 'medium',
  EXPENSIVE: 'expensive',
  BEFORE_CHEAP: 'before_cheap',
  BEFORE_MEDIUM: 'before_medium',
  BEFORE_EXPENSIVE: 'before_expensive',
} as const;
export type BoosterType = (typeof BOOSTER_TYPES)[keyof typeof BOOSTER_TYPES];

export interface BoosterRow {
  type: BoosterType;
  /** The forced step that introduces it. */
  force: ForceConfig;
  /** Ads that can earn one. */
  limit: string;
  /** Name of the rule by which it opens. */
  available: keyof Availables;
  executeEffect?: string;
}

/** What a booster of the class costs. */
export function getBoosterPrice(type: BoosterType): number {
  return RewardsConfig.Boosters[type]!.hard;
}
