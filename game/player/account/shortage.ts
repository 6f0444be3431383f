import { Messages } from '../../bundles/Messages';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';
import { Flags } from '../Flags';

type ShopWindow = 'HardCurrencyShopWindow' | 'SoftCurrencyShopWindow';

/** What happens when the player cannot pay. */
export function offerHard(): void {
  openShop('ShopWindowNoGold', 'HardCurrencyShopWindow', ['MenuBarGoldItem']);
}

export function offerSoft(): void {
  openShop('ShopWindowNoSoft', 'SoftCurrencyShopWindow', ['MenuBarGoldItem', 'MenuBarCoinsItem']);
}

function openShop(focus: string, name: ShopWindow, control: ControlName[]): void {
  const { flags, notification, focusManager } = vandrel;
  if (flags.monetization === Flags.MONETIZATION_DISABLED) {
    notification.create(Messages.get('NotEnoughCoins'));
    return;
  }
  focusManager.showWindow({ focus, control, stack: true }, () => new vandrel[name]());
}
