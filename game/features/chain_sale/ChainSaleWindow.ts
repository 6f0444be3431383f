import { createWindow } from '../../scenes/windows/createWindow';
import type { Offer } from '../../shop/offers/Offer';
import type { ChainSaleLogic } from './ChainSaleLogic';

export const ChainSaleWindow = createWindow<[offer: Offer<ChainSaleLogic>]>(
  'chain_sale',
  'chainsalewindow_prefab_json',
);
