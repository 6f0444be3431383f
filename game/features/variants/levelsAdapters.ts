import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { findEvent, onOutcome } from './events';

/** A streak: each victory is a step, and any other end of a level begins it anew. */
export const SpaceraceLevelsAdapter = {
  SubscribeToEvents(): void {
    onOutcome((isWon) => {
      if (isWon) vandrel.personalBest.addPoint('spacerace', 1);
      const race = findEvent('SpaceRace');
      if (race?.isUnlocked()) race.setResult(isWon ? race.result + 1 : 0);
    });
  },
};

/** Stickers for the book that has replaced the first one. */
export const StickersBook2LevelsAdapter = {
  SubscribeToEvents(): void {
    onOutcome((isWon, { level, rewards }) => {
      const { stickersBook2 } = vandrel;
      if (isWon && stickersBook2 && !level.isBonus()) rewards.stickers2 = stickersBook2.getLevelReward();
    });
  },
};

interface LevelRewardsLogic {
  getLevelRewards(): RewardRecord;
}

/** What the event pays for a level comes with the level's own rewards. */
export const Merge2MissionLevelsAdapter = {
  SubscribeToEvents(): void {
    onOutcome((isWon, { level, rewards }) => {
      const logic = findEvent('Merge2Mission')?.logic as LevelRewardsLogic | undefined;
      if (!isWon || !logic || level.isBonus()) return;
      Object.assign(rewards, RewardsList.sumRewards(rewards, logic.getLevelRewards()));
    });
  },
};
