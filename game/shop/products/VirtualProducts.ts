import { addEntries } from '../../core/addEntry';
import { vandrel } from '../../vandrel';
import { AdsLimits } from '../ads/AdsLimits';
import { configuredReward, createCatalogue, PRODUCT_TYPES, type VirtualProductRow } from './ProductRow';

/** What is sold for coins or videos. Features add their rows while the game loads. */
export const VirtualProducts = createCatalogue<VirtualProductRow>((rows) => {
  addEntries(rows, {
    softCurrencyVerySmall: softCurrency('VerySmall', 80, 'shop_coins_very_small_png', 'coins350'),
    softCurrencySmall: softCurrency('Small', 250, 'shop_coins_small_png', 'coins1100'),
    softCurrencyMedium: softCurrency('Medium', 600, 'shop_coins_medium_png', 'coins3000'),
    softCurrencyLarge: softCurrency('Large', 1400, 'shop_coins_large_png', 'coins7000'),
    hardForVideo: {
      type: PRODUCT_TYPES.ADS,
      title: 'TileShop.products.hardForVideo',
      icon: 'gold_for_video_json',
      rewardsIcon: 'reward_gold_png',
      prefab: 'coinsproducttile_prefab_json',
      reward: configuredReward('HardForVideo'),
      mainMonetizationReward: configuredReward('HardForVideoMainMon'),
      attention: true,
      adsLimit: () => AdsLimits.TYPES.HARD,
      isEnabled(this: VirtualProductRow) {
        return Boolean(this.free || connector.ads.isRewardedSupported);
      },
      isAttention(this: VirtualProductRow) {
        return (
          vandrel.adsLimits.state(AdsLimits.TYPES.HARD) === AdsLimits.STATE_READY && Boolean(this.attention)
        );
      },
    },
  });
  for (const [itemId, row] of Object.entries(rows)) row.itemId = itemId;
});

function softCurrency(size: string, price: number, icon: string, realProductId: string): VirtualProductRow {
  return {
    type: PRODUCT_TYPES.HARD,
    currency: 'hard',
    price,
    title: `LivesShopWindow.products.softCurrency${size}`,
    icon,
    rewardsIcon: 'shop_coin_png',
    realProductId,
    prefab: 'softcurrencytile_prefab_json',
    reward: configuredReward(`SoftCurrency${size}`),
  };
}
