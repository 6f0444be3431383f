import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { findEvent } from './events';

/** What the player spends of the soft currency are the points of this event. */
export const SoftFeastAdapter = {
  SubscribeToEvents(): void {
    vandrel.eventBus.on('spend_soft', (amount, source) => {
      const feast = findEvent('SoftFeast');
      if (!feast || !amount) return;
      const { meta } = vandrel;
      const points = new RewardsList({ mission: { missionType: feast.type, amount } });
      points.receiveRewards();
      // Elsewhere the event has no icon to which they could fly.
      if (source && meta.selectedLocationId === meta.getMainLocationId()) {
        points.collectRewardsAnimation(source, { withoutDelta: true });
      } else points.updateViewAmount();
    });
  },
};

interface BonusWorldLogic {
  bonusWorldType: string;
}

/** What is spent in the event's own world is counted once more, apart. */
export const BonusWorldAdapter = {
  SubscribeToEvents(): void {
    vandrel.eventBus.on('spend_hard', (value, itemId) => {
      const { environment, metrics } = vandrel;
      const isThere =
        environment.isBonusWorldScene() || WordGame.currentGame?.level.isBonusWorldLevel() === true;
      const logic = findEvent('BonusWorld')?.logic as BonusWorldLogic | undefined;
      if (!isThere || !logic) return;
      metrics.logEvent(`${vandrelEvents.SPENT.HARD}-${logic.bonusWorldType}${itemId}`, { value });
    });
  },
};
