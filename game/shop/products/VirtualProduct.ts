import { EMPTY_FUNCTION } from '../../core/callbacks';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { ICONS_BY_NAME } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';
import { type BuyCallback, type BuyOptions, Product } from './Product';
import { deliverBought } from './showBoughtRewards';

/** A product that is paid for with coins or videos. */
export class VirtualProduct extends Product {
  override getCurrentPrice(): string {
    return `${this.currency === 'hard' ? ICONS_BY_NAME.hard : ICONS_BY_NAME.soft}${this.price}`;
  }

  override getUsdPrice(): number {
    return 0;
  }

  override isAvailable(): boolean {
    return this.type !== Product.TYPE_ADS || super.isAvailable();
  }

  override buy(callback: BuyCallback = EMPTY_FUNCTION, options: BuyOptions = {}): boolean | undefined {
    if (this.type === Product.TYPE_ADS) return super.buy(callback, options);
    const { user, metrics, effects } = vandrel;
    const event = this.spentEvent ?? this.getSpentEventFromContext() ?? this.itemId;
    // The wallet refuses a row without a price.
    const price = this.price as number;
    const isPaid = this.currency === 'hard' ? user.spendHard(event, price) : user.spendSoft(event, price);
    if (!isPaid) return false;
    metrics.logEvent(`${vandrelEvents.STATS.BUY_VIRTUAL_ITEM}-${event}`);
    if (this.reward && !options.noRewardWindow) {
      deliverBought(this.reward, {
        event,
        focus: 'VirtualProductReward',
        createWindow: (rewards) => new RewardWindow(rewards, { event }),
      });
    }
    effects.fire('ui.shop.buy');
    callback(true);
    return true;
  }
}
