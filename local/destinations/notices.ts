/*
 * Shows a reward window or a banner on arrival. Both wait for free focus, so neither appears over
 * something that is already open.
 */
import type { Destination } from '../Setup';

/** When the map has come and nothing else holds it. */
function showWindow(open: () => InstanceType<typeof vandrel.RewardWindow>): void {
  // The window is passed as a function and built only when it is to be shown.
  const { focusManager } = vandrel;
  focusManager.whenFreeFocus(() => focusManager.showWindow({ focus: 'RewardWindow' }, open));
}

export const notices = {
  'reward-window': {
    title: 'Reward window with confetti',
    level: 20,
    arrive() {
      const rewards = { hard: 120, boosters: { cheap: 2, expensive: 1 } };
      showWindow(() => new vandrel.RewardWindow(rewards, { event: 'other', fireworks: true }));
    },
  },
  banner: {
    title: 'Banner with a bar',
    level: 20,
    // The bar goes from 12 to 20 of 20, so it ends full.
    arrive() {
      const progress = { amount: 12, newAmount: 20, total: 20 };
      vandrel.focusManager.whenFreeFocus(() => vandrel.notification.create('Find 20 words', { progress }));
    },
  },
} satisfies Record<string, Destination>;
