import { createWindow } from '../../scenes/windows/createWindow';
import { vandrel } from '../../vandrel';
import type { Offer } from '../offers/Offer';
import type { NoAdsOfferLogic } from './NoAdsOfferLogic';

export type NoAdsOffer = Offer<NoAdsOfferLogic>;

export const NoAdsWindow = createWindow<[offer: NoAdsOffer]>('noads_window', 'noads_window_prefab_json', {
  bundles() {
    const { persons } = vandrel;
    const role = persons.choose('seller', 'worker')?.role;
    const bundle = role && persons.getRole(role)?.bundle;
    return bundle ? [bundle] : [];
  },
});
