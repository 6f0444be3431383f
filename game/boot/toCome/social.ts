/** Other people. */

export interface SocialToCome {
  /** Only with its feature. */
  rewardedPromoTracker?: {
    promotion: { sourceId: string; getSourceName(): string };
    isActive(): boolean;
    logTutorialFinish(): void;
    load(): void;
  };
  rewardedPromo?: { load(): void };
}
