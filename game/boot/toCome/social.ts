/** Other people. */

import type { Node } from '#engine';

export interface SocialToCome {
  /** Only with its feature. */
  rewardedPromoTracker?: { logTutorialFinish(): void };
  FBLoginOrInvite?: () => Node;
}
