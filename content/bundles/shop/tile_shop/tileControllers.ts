/*
 * Decides what happens when a player clicks each kind of tile. The classes replace the buy step of
 * ProductTileController, or the whole click for subscriptions, and pass the reward on once it is
 * paid for or watched. Calling onBought tells the caller that the purchase went through, so the
 * paths that fail leave it out.
 */
import {
  deliverBought,
  type RewardRecord,
  RewardWindow,
  SubscriptionWindow,
  vandrel,
  vandrelEvents,
} from '#game';
import { ProductTileController } from './ProductTileController';
import type { CoinsProductTilePropertySource, SoftCurrencyTilePropertySource } from './tileSources';

const { EARN, SPENT } = vandrelEvents;
/**
 * Rewards of other types are dropped when a limited video is paid out.
 */
const VIDEO_REWARD_TYPES = ['hard', 'soft', 'lives', 'energy'];

function give(focus: string, reward: RewardRecord, event: string): void {
  deliverBought(reward, { event, focus, createWindow: (rewards) => new RewardWindow(rewards) });
}

export class CoinsProductTileController extends ProductTileController<CoinsProductTilePropertySource> {
  override onAttach(): void {
    super.onAttach();
    // The limit can change without a click on this tile, so it has to listen.
    if (this.source.isVideoTile) vandrel.adsLimits.on('update', () => this.updateModelState(), this.node);
  }

  override onReady(): void {
    super.onReady();
    const tooltip = this.source.getButtonTooltip();
    if (tooltip && this.button) vandrel.tooltipManager.create(this.button, tooltip);
  }

  /** After a limited video the shop stays open for the next one. */
  override buy(onBought: () => void): void {
    if (!this.source.isLimitedVideo) super.buy(onBought);
    else if (this.product.free) this.giveVideoReward();
    else {
      // A retry goes through buy again and so looks at product.free afresh: if the product has
      // become free meanwhile, the reward comes without a video.
      const retry = () => this.buy(onBought);
      this.playRewarded(() => this.giveVideoReward(), retry);
    }
  }

  private giveVideoReward(): void {
    const { source } = this;
    // Filtering comes first, so no random amount is drawn for a type that is dropped. With { hard:
    // [5, 10], other: 1 } the result may be { hard: 7 }.
    const drawn = Object.entries(source.getReward())
      .filter(([type]) => VIDEO_REWARD_TYPES.includes(type))
      .map(([type, value]) => [type, source.processReward(value)]);
    vandrel.effects.fire('ui.shop.buy');
    give('energyRewardWindow', Object.fromEntries(drawn), `${EARN.VIDEO}_shop`);
  }
}

export class SoftCurrencyTileController extends ProductTileController<SoftCurrencyTilePropertySource> {
  /** For want of coins the wallet opens their shop over this one. */
  override buy(onBought: () => void): void {
    const { product, source } = this;
    if (source.isRealProduct) super.buy(onBought);
    else if (vandrel.user.spendHard(SPENT.SOFT, product.price!)) {
      // Reached only when spendHard has returned true, so nothing is logged or given for a price
      // that wasn't paid.
      product.logBuyItem();
      give('SoftCurrencyRewardWindow', source.getReward(), EARN.PURCHASE);
      onBought();
    }
  }
}

export class OfferProductTileController extends ProductTileController {
  /** The one whose product the tile sells. */
  declare stage?: number;

  override onCreate(): void {
    super.onCreate();
    // Copied when the tile is created, so sell gets the stage from that moment even if the offer
    // has since moved on. The product must have offerData.
    this.stage = this.product.offerData!.offer.stage;
  }

  override buy(onBought: () => void): void {
    const { product } = this;
    const { offer, reward } = product.offerData!;
    offer.sell(product, { reward, stage: this.stage, focus: 'OfferReward' }, (isBought) => {
      // A purchase that fails or is cancelled is neither logged nor reported.
      if (!isBought) return;
      product.logBuyItem();
      onBought();
    });
  }

  override scrollPriority(): number {
    // Offers without a priority count as 0.
    return this.product.offerData!.offer.tileShopPriority ?? 0;
  }

  override wantsScroll(): boolean {
    return true;
  }
}

export class SubscriptionTileController extends ProductTileController {
  override onAttach(): void {
    super.onAttach();
    vandrel.subscription.on('update', () => this.updateModelState(), this.node);
  }

  override onClicked(): void {
    const { subscription, focusManager } = vandrel;
    this.removeFinger();
    // A ready reward is collected straight from the tile; otherwise the subscription window opens.
    // The shop closes in both cases.
    if (subscription.isRewardReady()) subscription.receiveReward();
    else
      focusManager.showWindow({ focus: 'SubscriptionWindow', stack: true }, () => new SubscriptionWindow());
    this.closeShop();
  }
}
