/** Amounts by booster id or price class. */
export type BoosterAmounts = Record<string, number>;

export interface RandomBoosters {
  amount: number;
  types: (string | number)[];
}

/** What the player gets: reward types and their values, as it stands in tables and on servers. */
export interface RewardRecord {
  hard?: number;
  soft?: number;
  exp?: number;
  boosters?: BoosterAmounts;
  randomBoosters?: RandomBoosters;
  [type: string]: unknown;
}
