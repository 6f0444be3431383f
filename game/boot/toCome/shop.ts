/** The shop and the subscription. */

import type { Node } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';

export class Subscription extends EventEmitter<NoEvents> {}

export class PromoCodes {}

export class RestoreProgress {
  isAvailable(): boolean {
    return false;
  }
  update(): void {}
}

export interface ShopToCome {
  HardCurrencyShopWindow?: new () => Node;
  SoftCurrencyShopWindow?: new () => Node;
  RestoreProgressButton?: new () => Node;
}
