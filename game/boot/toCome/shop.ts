/** The shop and the subscription. */

import type { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';

export class Subscription extends EventEmitter<{ update: [] }> {
  isActive(): boolean {
    return false;
  }
  needsAttention(): boolean {
    return false;
  }
}

export class PromoCodes {}

export class RestoreProgress {
  onceRestoreFinished?: () => void;
  isOpened(): boolean {
    return false;
  }
  isAvailable(): boolean {
    return false;
  }
  update(): void {}
}

export interface ShopToCome {
  Subscription?: { IsAvailable(): boolean };
  /** Of the first shop window on the focus stack. */
  findOpenShopTitle?: () => string | undefined;
  HardCurrencyShopWindow?: new () => Node;
  SoftCurrencyShopWindow?: new () => Node;
  /** The ids of the items that a tab may show. */
  ShopProductSource?: { listProducts(tab: number): string[] };
  RestoreProgressButton?: new () => Node;
}
