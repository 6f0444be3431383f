/** What is offered for a while. */

import type { Node } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { OfferWithIcon } from '../../hud/sidebar';
import type { PackStyle, PackView } from '../../scenes/windows/companions';
import type { NoAdsOffer } from '../../shop/noads';

export class OfferManager extends EventEmitter<NoEvents> {
  initialize(): void {}
  showOfferWindow(_offer: OfferWithIcon): void {}
  refreshOffer(_type: number): void {}
  findOffer(_query: { type?: number }): NoAdsOffer | undefined {
    return undefined;
  }
  getOfferExpedition(_type?: number): string | number {
    return 'main';
  }
  clearLocationOffers(_id: string | number): void {}
}

export interface OffersToCome {
  Offers?: Record<number, { name?: string; location?: string | number } | undefined> & {
    TYPES: { NOADS: number };
  };
  PackOfferComponent?: {
    new (options: object): PackView;
    checkBundles(bundle?: string): boolean;
    getStyles(options: object): PackStyle;
  };
  OfferButtonComponent?: new (options: object) => Node & { show(): void };
}
