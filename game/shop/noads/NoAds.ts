import { readAs, shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { registerSnapshotSection } from '../../player/sync/SnapshotAdapters';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import { AdsLimits } from '../ads/AdsLimits';
import { Offers } from '../offers/Offers';
import type { NoAdsOffer } from './NoAdsWindow';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    noAds: number;
  }
}

/** Whether the player has bought the end of interstitials and banners. Rewarded videos stay. */
export class NoAds {
  static readonly STATE_DISABLED = 0;
  static readonly STATE_ENABLED = 1;
  static readonly PRODUCT = 'noAds';

  private state: number = NoAds.STATE_DISABLED;

  constructor() {
    this.load();
    connector.ads.on('changeStatus', () => this.refreshOffer());
    connector.ads.on('interstitial:refresh', () => this.refreshOffer());
    connector.payments.on('productsLoaded', () => this.updatePrice());
    this.refreshOffer();
  }

  getState(): number {
    return this.state;
  }

  /** Not to those who see no interstitials anyway. */
  canBuy(): boolean {
    const { payments, ads } = connector;
    if (!payments.getProduct(NoAds.PRODUCT) || this.state || !ads.isNoAdsProductAvailable()) return false;
    const state = vandrel.adsLimits.state(AdsLimits.TYPES.INTERSTITIAL);
    return state !== AdsLimits.STATE_UNAVAILABLE && state !== AdsLimits.STATE_DISABLED;
  }

  enable(isFromServer?: boolean): void {
    this.setState(NoAds.STATE_ENABLED, isFromServer);
  }

  reset(): void {
    this.setState(NoAds.STATE_DISABLED);
  }

  findOffer(): NoAdsOffer | undefined {
    return vandrel.offerManager.findOffer({ type: Offers.TYPES.NOADS });
  }

  refreshOffer(): void {
    vandrel.offerManager.refreshOffer(Offers.TYPES.NOADS);
  }

  /** The icon may have come before the store's prices. */
  private updatePrice(): void {
    const offer = vandrel.offerManager.offers[Offers.TYPES.NOADS];
    if (offer) vandrel.offerManager.resetOfferIcon(offer);
  }

  load(): void {
    const isBought = vandrel.dataLoader.read(TYPES.NO_ADS, shape.count(0)) > 0;
    this.state = isBought ? NoAds.STATE_ENABLED : NoAds.STATE_DISABLED;
  }

  save(isFromServer?: boolean): void {
    storeTable('noAds', TYPES.NO_ADS, this.state, isFromServer);
  }

  private setState(state: number, isFromServer?: boolean): void {
    const offer = this.findOffer();
    this.state = state;
    this.save(isFromServer);
    // The server's copy may arrive before the banner's service is made.
    vandrel.bannerAd?.check();
    vandrel.bannerAd?.updateStablePadding();
    this.refreshOffer();
    // An open window would go on selling what has come from another device.
    if (state) offer?.trigger('outdated');
  }
}

registerSyncTable('noAds', {
  blank: NoAds.STATE_DISABLED,
  getInfo: () => vandrel.noAds?.getState(),
  /** The server can switch it on, and never off: a copy that lacks the purchase is told of it. */
  updateInfo(record) {
    if (readAs(shape.flag(), record)) vandrel.noAds?.enable(true);
    else if (vandrel.noAds?.getState()) connector.synchronizer.addSendTask('noAds');
  },
});

registerSnapshotSection('noAds', {
  getInfo: () => vandrel.noAds?.getState(),
  updateInfo: (record) => (record ? vandrel.noAds?.enable() : vandrel.noAds?.reset()),
});
