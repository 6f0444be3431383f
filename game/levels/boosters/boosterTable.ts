import type { Node } from '#engine';
import type { Availables } from '../../core/config';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import type { AdsLimitName } from '../../shop/ads/AdsLimits';
import type { ForceConfig } from '../../tutorials';
import type { WordGameSceneComponent } from '../../words/WordGameSceneComponent';
import type { Booster } from './Booster';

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

/** What its model reads. */
export interface BoosterRow {
  type: BoosterType;
  /** The forced step that introduces it. */
  force: ForceConfig;
  /** Ads that can earn one. */
  limit: AdsLimitName;
  /** Name of the rule by which it opens. */
  available: keyof Availables;
  executeEffect?: string;
}

/** Frames of the bundle of reward icons. Without a small one the large one is drawn smaller. */
export interface BoosterIcons {
  large: string;
  small?: string;
}

/** All that makes a booster. */
export interface BoosterEntry<Model extends Booster = Booster> extends BoosterRow {
  model: new (id: number, row: BoosterRow) => Model;
  /** As a reward. */
  icon: BoosterIcons;
  /** For a level in which the player may use it. */
  createButton(booster: Model, scene: WordGameSceneComponent): Node;
}

/** What a booster of the class costs. */
export function getBoosterPrice(type: BoosterType): number {
  return RewardsConfig.Boosters[type]!.hard;
}
