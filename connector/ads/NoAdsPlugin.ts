/*
 * A plugin that offers nothing: connecting answers at once with the disabled status, and both
 * videos count as unsupported, as the banner already does in `AdsPlugin`.
 */
import { PLUGIN_IDS, STATUS_DISABLED } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { AdsPlugin } from './AdsPlugin';

/** Where no ad network fits. */
export class NoAdsPlugin extends AdsPlugin {
  constructor() {
    super(PLUGIN_IDS.NONE);
  }

  override _connect(callback: StatusCallback): void {
    callback(STATUS_DISABLED);
  }

  override isRewardedSupported(): boolean {
    return false;
  }

  override isInterstitialSupported(): boolean {
    return false;
  }
}
