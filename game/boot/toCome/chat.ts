/** The support chat and other games. */
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';

export class Chat extends EventEmitter<NoEvents> {
  hasUnread = false;
  init(): void {}
}

export class CrossPromo extends EventEmitter<NoEvents> {
  havePromotion(): boolean {
    return false;
  }
  hasMark(): boolean {
    return false;
  }
  isAvailable(): boolean {
    return false;
  }
  createPromotion(_id: string): { getLink(): string } | undefined {
    return undefined;
  }
}

export interface ChatToCome {
  Chat?: { IsAvailable(): boolean };
  CrossPromo?: { OpenCrossPromoWindow(): void };
}
