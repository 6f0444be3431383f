import type { FrameHandle } from '#engine';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';

/** What a product is paid with. */
export const PRODUCT_TYPES = { NATIVE: 0, HARD: 1, SOFT: 2, ADS: 3, FREE: 4 } as const;
export type ProductType = (typeof PRODUCT_TYPES)[keyof typeof PRODUCT_TYPES];

/** What the game knows of a product. Texts are keys of dictionaries. */
export interface ProductRow {
  type?: ProductType;
  title?: string;
  description?: string;
  reward?: RewardRecord;
  /** What a restore gives when the seller that would have given its own reward cannot be found. */
  restoreReward?: RewardRecord;
  boughtMessage?: string;
  boughtMessageParams?: { title?: string };
  /** Picture of the tile in the shop. */
  icon?: string | FrameHandle;
  rewardsIcon?: string;
  animation?: string;
  prefab?: string;
  /** Stage of a starter pack. */
  stage?: number;
  moves?: number;
  /** The shop lists it only on the map of the main location. */
  mainSceneOnly?: boolean;
  /** False for players whom its A/B test keeps from seeing it. */
  inABExperiments?(): boolean;
  isEnabled?(): boolean;
  isAttention?(): boolean;
  /** The type of ads whose limit its videos count against. */
  adsLimit?(): string;
}

/** A product that is paid for inside the game. */
export interface VirtualProductRow extends ProductRow {
  /** Set from its key at start-up. */
  itemId?: string;
  currency?: 'hard' | 'soft';
  /** An amount of the currency, or a number of videos. */
  price?: number;
  spentEvent?: string;
  /** In place of `reward` where nothing can be bought for money. */
  mainMonetizationReward?: RewardRecord;
  /** The store's item that takes its place where soft currency is sold for money. */
  realProductId?: string;
  attention?: boolean;
  /** Given without a video. */
  free?: boolean;
  /** Index of the collection of stickers after which it is sold. */
  availableAfterCollection?: number;
}

/** Rows by item id. `initialize` is not enumerable, so whoever walks the table meets only rows. */
export type Catalogue<Row> = Record<string, Row> & { initialize(): void };

export function createCatalogue<Row>(fill: (rows: Record<string, Row>) => void): Catalogue<Row> {
  const rows: Record<string, Row> = {};
  return Object.defineProperty(rows, 'initialize', { value: () => fill(rows) }) as Catalogue<Row>;
}

/** An id may come from a remote catalogue: "constructor" is no row. */
export function findRow<Row>(rows: Record<string, Row>, itemId: string): Row | undefined {
  return Object.prototype.propertyIsEnumerable.call(rows, itemId) ? rows[itemId] : undefined;
}

/** Not while a file loads: the amounts are rescaled when the last feature has loaded. */
export function configuredReward(name: string): RewardRecord {
  return RewardsConfig[name] as RewardRecord;
}
