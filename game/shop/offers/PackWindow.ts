/*
 * Defines the window of a pack offer, themed by its product.
 */
import { bundles } from '../../bundles/catalogue';
import { createWindow } from '../../scenes/windows/createWindow';
import type { Offer } from './Offer';
import type { PackOfferLogic } from './starterPack';

export const PackWindow = createWindow<[offer: Offer<PackOfferLogic>]>(
  'starter_pack',
  'packwindow_prefab_json',
  {
    // An `itemId` of `Pack_A` looks up `pack_a_theme_json`.
    theme: ({ logic }) =>
      bundles.starter_pack!.jsons[`${logic.getProduct().itemId.toLowerCase()}_theme_json`],
  },
);
