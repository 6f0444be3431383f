import { bundles } from '../../bundles/catalogue';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Flags } from '../../player/Flags';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';
import { hiddenByDefault } from '../top/hiddenByDefault';
import type { MenuBarItemConfig } from './MenuBarItem';

const DEBUG_COINS = 100;

/** Something is waiting in the shop: a purchase to be restored, a video for coins, the subscription's daily reward. */
function isShopCalling(): boolean {
  const { paymentsLogic, adsLimits, AdsLimits, subscription, ShopProductSource, VirtualProducts } = vandrel;
  if (paymentsLogic.pendingPurchaseToRestore) return true;
  const listed = ShopProductSource.listProducts(vandrel.ShopWindow.TABS.HARD_CURRENCY);
  const isVideoReady = () =>
    adsLimits.state(AdsLimits.TYPES.HARD) === AdsLimits.STATE_READY &&
    (VirtualProducts.hardForVideo!.inABExperiments?.() ?? true);
  if (listed.includes('hardForVideo') && isVideoReady()) return true;
  return listed.includes('subsMonth') && subscription.needsAttention();
}

/** The player's coins. A press leads to the shop. */
export const GoldMenuBarItem: MenuBarItemConfig = {
  name: 'GoldItem',
  availableOnScenes: [Environment.SCENE_MAIN, Environment.SCENE_GAME, Environment.SCENE_DAILY_CUP],
  hiddenByDefault: hiddenByDefault(),
  targets: 'hard',
  value: () => vandrel.user.gold,
  updater(update) {
    vandrel.user.on('changeHard', () => update(), this);
  },
  isClickable: () => vandrel.flags.monetization !== Flags.MONETIZATION_DISABLED,
  clickableUpdater(update) {
    vandrel.flags.on('change:monetization', update, this);
  },
  plusButton: true,
  attention: isShopCalling,
  attentionUpdater(update) {
    vandrel.eventBus.on('changePendingRestore', update, this);
    vandrel.adsLimits.on('update', update, this);
    vandrel.subscription.on('update', update, this);
  },
  onClickWindow: () => vandrel.HardCurrencyShopWindow,
  icon: () => bundles.menubar!.frames.gold_png!,
  sparks: true,
  incEffect: 'meta.coins.collect',
  decEffect: 'meta.coins.collect',
  onDebugClick: () => vandrel.user.earnHard(vandrelEvents.EARN.OTHER, DEBUG_COINS),
};
