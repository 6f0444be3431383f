import { BasePlugin, type PluginOptions } from '../core/plugins/BasePlugin';

export interface StickySize {
  width: number;
  height: number;
}

/** An ad network. */
export class AdsPlugin extends BasePlugin {
  constructor(pluginName: string, options?: PluginOptions) {
    super('ads', pluginName, options);
  }

  getStickySize(): StickySize | undefined {
    return undefined;
  }

  isRewardedSupported(): boolean {
    return true;
  }

  isInterstitialSupported(): boolean {
    return true;
  }

  isStickySupported(): boolean {
    return false;
  }

  /** Whether the game may sell the product that removes ads. */
  isNoAdsProductAvailable(): boolean {
    return false;
  }
}
