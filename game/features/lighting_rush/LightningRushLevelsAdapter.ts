import { MISSION_TYPES } from '../../core/missionTypes';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

export const findRunningRush = () =>
  vandrel.missionManager.findRunningMission(MISSION_TYPES.TYPE_LIGHTNING_RUSH);

/** Caught in the level that runs, or has just ended. */
export const countStars = () => WordGame.currentGame?.rewards.lightningRush ?? 0;

/** Counts the stars of a level, and makes points of them when it is won. */
export const LightningRushLevelsAdapter = {
  SubscribeToEvents(): void {
    const { eventBus, missionManager } = vandrel;
    eventBus.on('outcome', (outcome) => {
      if (outcome === OUTCOMES.VICTORY) findRunningRush()?.logic.earnPoints(countStars());
    });
    eventBus.on('collectMark', (amount) => {
      const game = WordGame.currentGame;
      if (game && findRunningRush()) game.rewards.lightningRush = countStars() + amount;
    });
    missionManager.on('lightningRushStart', (mission) => mission.logic.startCompetition());
  },
};
