/*
 * Makes the supplies window's class from its prefab; it is opened with the offer.
 */
import { createWindow } from '../../scenes/windows/createWindow';
import type { Offer } from '../../shop/offers/Offer';
import type { SuppliesSaleLogic } from './SuppliesSaleLogic';

export const SuppliesWindow = createWindow<[offer: Offer<SuppliesSaleLogic>]>(
  'supplies_window',
  'supplies_window_prefab_json',
);
