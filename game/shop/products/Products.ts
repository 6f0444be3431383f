import { addEntries } from '../../core/addEntry';
import { isMergeGame } from '../../core/gameType';
import { Flags } from '../../player/Flags';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import { configuredReward, createCatalogue, type ProductRow } from './ProductRow';

type Rows = Record<string, ProductRow>;

/** In dollars. A kit is the store's item behind a seller that gives a reward of its own. */
const KITS = [1, 2, 3, 4, 5, 6, 7, 8, 10, 16, 20, 30, 40, 50, 100];

const HARD_TO_USD_IN_MERGE_GAMES = 0.01;

/** What is sold for money. A row is a product only where the connector's catalogue has the same id. */
export const Products = createCatalogue<ProductRow>((rows) => {
  if (isMergeGame()) vandrel.Product.HARD_TO_USD = HARD_TO_USD_IN_MERGE_GAMES;
  for (const group of [listCoins(), listStarterPacks(), listSubscriptions(), listPacks(), listKits()]) {
    addEntries(rows, group);
  }
  addEntries(rows, {
    noAds: { boughtMessage: 'NoAds.Bought', reward: configuredReward('NoAds') },
    // The piggy bank gives what it holds.
    piggybank500: {},
    piggybank1800: {},
    piggybank6000: {},
    piggybank25000: {},
    buyExp10: { boughtMessage: 'Shop.BuyExp10.BoughtMessage', reward: { exp: 10 } },
    buyExp150: { boughtMessage: 'Shop.BuyExp150.BoughtMessage', reward: { exp: 150 } },
    unlimitedLives: {
      boughtMessage: 'UnlimitedLivesBought',
      icon: 'unlimitedLives_png',
      animation: 'animation',
      prefab: 'livesproducttile_prefab_json',
      reward: configuredReward('UnlimitedLives'),
      isEnabled: isSoldForMoney,
    },
  });
  for (const [itemId, reward] of Object.entries(getRewardOverrides()[vandrel.config.name] ?? {})) {
    rows[itemId]!.reward = reward;
  }
});

/** By project name, then by item id: what a project gives in place of the configured reward. This one has none. */
function getRewardOverrides(): Record<string, Record<string, RewardRecord>> {
  return {};
}

export function isSoldForMoney(): boolean {
  return vandrel.flags.monetization === Flags.MONETIZATION_REGULAR;
}

function listCoins(): Rows {
  const coins = (reward: string, icon: string): ProductRow => ({
    icon,
    rewardsIcon: 'gold_small_png',
    reward: configuredReward(reward),
  });
  return {
    cheapProduct: coins('CheapProduct', 'shop_gold_very_small_png'),
    gold500: coins('Gold500', 'shop_gold_very_small_png'),
    gold1800: coins('Gold1800', 'shop_gold_small_png'),
    gold3800: coins('Gold3800', 'shop_gold_medium_png'),
    gold6000: coins('Gold6000', 'shop_gold_large_png'),
    gold25000: coins('Gold25000', 'shop_gold_huge_png'),
  };
}

function listStarterPacks(): Rows {
  const pack = (stage: number, title: string): ProductRow => ({
    boughtMessage: 'StarterPack.Bought',
    boughtMessageParams: { title },
    stage,
    mainSceneOnly: true,
    reward: (RewardsConfig.Packs as RewardRecord[])[stage],
  });
  return {
    starterPack0: pack(0, 'StarterPack0.Title'),
    starterPack: pack(1, 'StarterPack1.Title'),
    starterPack2: pack(2, 'StarterPack2.Title'),
  };
}

function listSubscriptions(): Rows {
  const week = { boughtMessage: 'Shop.SubsWeek.BoughtMessage', icon: 'prem_tile_icon' };
  const month = { boughtMessage: 'Shop.SubsMonth.BoughtMessage', icon: 'prem_tile_icon' };
  return {
    subsWeek: week,
    subsMonth: {
      ...month,
      prefab: 'subscriptiontile_prefab_json',
      isEnabled() {
        const { Subscription, subscription, environment, meta } = vandrel;
        const isAtHome = environment.isMainScene() && meta.selectedLocationId === meta.getMainLocationId();
        return Subscription.IsAvailable() && isAtHome && (subscription.isActive() || isSoldForMoney());
      },
      isAttention: () => vandrel.subscription.needsAttention(),
    },
    subsWeekTest: { ...week },
    subsMonthTest: { ...month },
  };
}

/** Only a remote catalogue sells these. */
function listPacks(): Rows {
  const pack = (reward: string, icon: string, boughtMessage: string): ProductRow => ({
    boughtMessage,
    icon,
    prefab: 'packproducttile_prefab_json',
    reward: configuredReward(reward),
  });
  return {
    sweetPack: pack('SweetPack', 'pack500_png', 'Shop.sweetPack.boughtMessage'),
    jamPack: pack('JamPack', 'pack1800_png', 'Shop.jamPack.boughtMessage'),
    tastyPack: pack('TastyPack', 'pack3800_png', 'Shop.tastyPack.boughtMessage'),
    honeyPack: pack('HoneyPack', 'pack6000_png', 'Shop.honeyPack.boughtMessage'),
    epicPack: pack('EpicPack', 'pack25000_png', 'Shop.epicPack.boughtMessage'),
  };
}

function listKits(): Rows {
  const kit = (name: string): ProductRow => ({
    boughtMessage: `${name}.Bought`,
    restoreReward: configuredReward(name),
  });
  return Object.fromEntries(KITS.map((dollars) => [`kit${dollars}`, kit(`Kit${dollars}`)]));
}
