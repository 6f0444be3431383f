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
  refreshByMission(_type: string | number, _isNew?: boolean): void {}
  findOffer(_query: {
    type?: number;
    mission?: string | number;
  }): (NoAdsOffer & OfferWithIcon & { offerWindowShown?: boolean }) | undefined {
    return undefined;
  }
  getOfferExpedition(_type?: number): string | number {
    return 'main';
  }
  getShopProducts(_tab?: number): never[] {
    return [];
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
