import type { Node } from '#engine';

/** The stickers book. */

export interface StickersToCome {
  stickersBook?: {
    newStickers: readonly unknown[];
    isAvailable(): boolean;
    isCompleted(): boolean;
    getLevelReward(): number;
  };
  StickersRewardWindow?: new () => Node;
}
