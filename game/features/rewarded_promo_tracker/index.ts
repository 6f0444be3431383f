/*
 * Creates the tracker at start and connects it to user changes, purchases and the moments when the
 * main screen is free.
 */
import { addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { InitByFeature } from '../../core/startHooks';
import { vandrel } from '../../vandrel';
import { RewardedPromoTracker } from './RewardedPromoTracker';

export { RewardedPromoTracker };

addEntry(InitByFeature, 'rewarded_promo_tracker', () => {
  const tracker = new RewardedPromoTracker();
  vandrel.rewardedPromoTracker = tracker;
  vandrel.eventBus.on('userChanged', () => tracker.reset());
  connector.payments.on('purchase', ({ purchase }) => tracker.onPurchase(purchase));
});

registerPlacement('updateRewardedPromo', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  // Tasks are checked first, so that those just completed are announced in the same run.
  action() {
    vandrel.rewardedPromoTracker?.updateTasks();
    vandrel.rewardedPromoTracker?.showNotifications();
  },
});
