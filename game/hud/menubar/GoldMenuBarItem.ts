import { bundles } from '../../bundles/catalogue';
import { Flags } from '../../player/Flags';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';
import { hiddenByDefault } from '../top/hiddenByDefault';
import type { MenuBarItemConfig } from './MenuBarItem';

/** The player's coins. A press leads to the shop, where there is one. */
export const GoldMenuBarItem: MenuBarItemConfig = {
  name: 'GoldItem',
  availableOnScenes: [Environment.SCENE_MAIN, Environment.SCENE_GAME, Environment.SCENE_DAILY_CUP],
  hiddenByDefault: hiddenByDefault(),
  targets: 'hard',
  value: () => vandrel.user.gold,
  updater(update) {
    vandrel.user.on('changeHard', update, this);
  },
  isClickable: () =>
    Boolean(vandrel.HardCurrencyShopWindow) && vandrel.flags.monetization !== Flags.MONETIZATION_DISABLED,
  clickableUpdater(update) {
    vandrel.flags.on('change:monetization', update, this);
  },
  plusButton: true,
  attention: () => Boolean(vandrel.paymentsLogic.pendingPurchaseToRestore),
  attentionUpdater(update) {
    vandrel.eventBus.on('changePendingRestore', update, this);
  },
  onClickWindow: () => vandrel.HardCurrencyShopWindow!,
  icon: () => bundles.menubar!.frames.gold_png!,
  sparks: true,
  incEffect: 'meta.coins.collect',
  decEffect: 'meta.coins.collect',
};
