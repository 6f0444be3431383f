/** The support chat and other games. */
import { EventEmitter } from '../../core/EventEmitter';

export class Chat extends EventEmitter {
  hasUnread = false;
  init(): void {}
}

export class CrossPromo extends EventEmitter {
  havePromotion(): boolean {
    return false;
  }
  hasMark(): boolean {
    return false;
  }
}
