/*
 * Reports consent and purchases to the host's UET plugin. The first change of consent starts the
 * tag, later ones are passed on to it, and both are also logged as metrics. Purchases go out only
 * while the consent held here is granted; those made before are not kept.
 */
import { connector } from '../../core/connector';
import { SOURCES } from '../../core/constants';
import type { StoreProduct } from '../../payments/types';
import { EVENTS } from '../events';
import type { Logger, PurchaseDetails } from './Logger';

/** The conversion tag of one desktop store. Nothing of it starts without the player's consent. */
export class UETLogger implements Logger {
  readonly config = {};
  private consent: 'granted' | 'denied' = 'denied';
  private isInitialized = false;

  static isApplicable(): boolean {
    return connector.info.source === SOURCES.MICROSOFT && Boolean(connector.config.microsoft?.uetTagId);
  }

  setConsent(consent: unknown): void {
    // The consent starts as `denied`, so a first `denied` is no change and ends here: only a first
    // `granted` can start the tag.
    if ((consent !== 'granted' && consent !== 'denied') || consent === this.consent) return;
    this.consent = consent;
    const { config, platform, metrics } = connector;
    if (this.isInitialized) {
      platform.callNative('UETPlugin.setConsent', { consent });
      metrics.logEvent(EVENTS.STATS.UET_SET_CONSENT, { itemId: consent });
      return;
    }
    this.isInitialized = true;
    const { appId, uetTagId: tagId } = config.microsoft!;
    platform.callNative('UETPlugin.initialize', { projectId: config.projectId, appId, tagId, consent });
    metrics.logEvent(EVENTS.STATS.UET_INITIALIZE, { itemId: consent });
  }

  trackPurchase({ itemId }: StoreProduct, _purchase: unknown, { price, currency }: PurchaseDetails): void {
    if (this.consent !== 'granted') return;
    // A missing price or NaN is turned away here, but a price of 0 passes.
    if (!Number.isFinite(price) || !currency) {
      console.log('UET purchase requires revenue and currency');
      return;
    }
    connector.platform.callNative('UETPlugin.trackGoal', {
      action: 'inapp_purchase',
      label: itemId,
      category: 'purchase',
      revenue: price,
      currencyCode: currency,
    });
  }
}
