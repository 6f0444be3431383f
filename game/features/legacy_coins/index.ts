import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { Product } from '../../shop/products/Product';
import { Products } from '../../shop/products/Products';
import { VirtualProducts } from '../../shop/products/VirtualProducts';
import { COIN_RATE, rescaleLegacyCoins, roundTo, setCoinPacks } from './rescaleLegacyCoins';

export { rescaleLegacyCoins };

const STICKERS = ['stickers0', 'stickers1', 'stickers2'] as const;
const PRICE_STEP = 10;

// Whatever the list of features says, and after all of them have put their rewards into the tables.
rescaleLegacyCoins(RewardsConfig);

/** The catalogues exist only now. A coin is worth four times as much, so what it buys keeps its price in money. */
addEntry(InitByFeature, 'legacy_coins', () => {
  Product.HARD_TO_USD *= COIN_RATE;
  setCoinPacks(Products);
  for (const name of STICKERS) {
    const product = VirtualProducts[name];
    const price = RewardsConfig[name]?.hardPrice;
    if (product && price) product.price = roundTo(PRICE_STEP, price);
  }
});
