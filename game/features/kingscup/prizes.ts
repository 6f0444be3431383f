import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';

declare module '../../player/rewards/RewardsConfig' {
  interface RewardTables {
    /** By place. */
    KingsCup: RewardRecord[];
    KingsCupWelcomeBonus: RewardRecord;
    KingsCupOffer: RewardRecord;
  }
}

const beforeLevel = (amount: number) => ({
  before_cheap: amount,
  before_medium: amount,
  before_expensive: amount,
});

RewardsConfig.KingsCup = [
  { boosters: { ...beforeLevel(3), cheap: 1, medium: 1, expensive: 1 }, unlimitedLives: '3 hours' },
  { boosters: { ...beforeLevel(2), cheap: 1, medium: 1 }, unlimitedLives: '2 hours' },
  { boosters: beforeLevel(2), unlimitedLives: '1 hour' },
  ...Array.from({ length: 7 }, () => ({ boosters: beforeLevel(1) })),
];
RewardsConfig.KingsCupWelcomeBonus = { boosters: { cheap: 1 } };
RewardsConfig.KingsCupOffer = { hard: 1400, boosters: { cheap: 2, medium: 1 } };
