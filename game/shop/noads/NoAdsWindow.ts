import { createWindow } from '../../scenes/windows/createWindow';
import { vandrel } from '../../vandrel';
import type { Product } from '../products/Product';

/** What the window and the interstitials need of the no-ads offer. */
export interface NoAdsOffer {
  logic: {
    getProduct(): Product;
    /** Whether the window is to follow an interstitial. */
    needToNudge(): boolean;
    updateNudgeTime(): void;
  };
}

export const NoAdsWindow = createWindow<[offer: NoAdsOffer]>('noads_window', 'noads_window_prefab_json', {
  bundles() {
    const { persons } = vandrel;
    const role = persons.choose('seller', 'worker')?.role;
    const bundle = role && persons.getRole(role)?.bundle;
    return bundle ? [bundle] : [];
  },
});
