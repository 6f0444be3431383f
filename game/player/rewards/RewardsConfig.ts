import { bundles } from '../../bundles/catalogue';
import type { RewardRecord } from './RewardRecord';

/** Something that costs hard currency, or a free step among such. */
export interface PricedReward {
  hardPrice?: number;
  reward: RewardRecord;
}

/**
 * What the player gets and pays, by occasion. Features read their entries by name, and may add or replace some while
 * the game loads. Lists give one reward for each level, place, stage or step.
 */
export interface RewardTables {
  /** Prices, by booster price class. */
  Boosters: Record<string, { hard: number }>;
  LevelBasicReward: Record<string, { hard: number }>;
  CookieJar: RewardRecord;
  /** By the number of videos watched so far; the last amount repeats. */
  RewardedVideoToolbar: { hard: number[] };
  Subscription: RewardRecord;
  PiggyBank: { hard: number[]; full: { hard: number[] } };
  OldPiggyBank: { hard: number[] };
  DailyCup: RewardRecord[];
  Tournament: { places: RewardRecord[] };
  TreasureSearch: { stages: RewardRecord[] };
  ChainSale: PricedReward[];
  Supplies: { hardPrice: number; rewards: RewardRecord[] };
  PromotionSale: (PricedReward & { id: number; profit: string })[];
  StickersBook: RewardRecord[];
  stickers0: PricedReward;
  stickers1: PricedReward;
  stickers2: PricedReward;
  MiniGame: RewardRecord[];
  MiniGameBeginner: RewardRecord[];
  MiniGameNovice: RewardRecord[];
  [name: string]: unknown;
}

/** A copy, since amounts are rescaled in place and the shipped table must stay what it is. */
export const RewardsConfig: RewardTables = JSON.parse(
  JSON.stringify(bundles.rewardsconfig?.jsons.rewardsconfig_json?.getJson() ?? {}),
);
