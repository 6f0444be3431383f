/** Other people. */

export interface SocialToCome {
  /** Only with its feature. */
  rewardedPromoTracker?: { logTutorialFinish(): void };
}
