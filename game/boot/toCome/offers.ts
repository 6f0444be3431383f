/** What is offered for a while. */

import type { Node } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { PackStyle, PackView } from '../../scenes/windows/companions';

export class OfferManager extends EventEmitter<NoEvents> {
  initialize(): void {}
  clearLocationOffers(_id: string | number): void {}
}

export interface OffersToCome {
  PackOfferComponent?: {
    new (options: object): PackView;
    checkBundles(bundle?: string): boolean;
    getStyles(options: object): PackStyle;
  };
  OfferButtonComponent?: new (options: object) => Node & { show(): void };
}
