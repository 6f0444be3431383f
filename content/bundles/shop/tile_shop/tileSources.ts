/*
 * Answers what the tile descriptions ask by name: texts, pictures, rewards and the conditions for
 * showing a part. Each class overrides only the answers in which its kind of product differs and
 * leaves the rest to ProductTilePropertySource. Controllers read the same sources, so the reward
 * on show and the reward given start from one getReward.
 */
import type { FrameHandle } from '#engine';
import {
  clone,
  Flags,
  ICONS_BY_NAME,
  Messages,
  type OfferData,
  PrefabBuilder,
  PseudoRandom,
  type RewardRecord,
  RewardsConfig,
  ScriptComponent,
  Subscription,
  vandrel,
} from '#game';
import { findShopFrame, getLevelOf, ProductTilePropertySource } from './ProductTilePropertySource';

export class BadgePropertySource extends ScriptComponent<{ text: unknown }> {
  getText(): string | undefined {
    // The text arrives as an option and may be a reference or a key to localize, so it is resolved
    // only here.
    return PrefabBuilder.resolveText(this.options.text, this.context);
  }
}

/** Coins, for money or for videos. */
export class CoinsProductTilePropertySource extends ProductTilePropertySource {
  /**
   * The presence of a limit is what makes a coin tile a video tile.
   */
  get isVideoTile(): boolean {
    return Boolean(this.limit);
  }

  /** One video gives the reward, and only so many may be watched. */
  get isLimitedVideo(): boolean {
    return this.isVideoTile && Boolean(this.product.adsLimit);
  }

  override getReward(): RewardRecord {
    const isAdsOnly = this.isVideoTile && vandrel.flags.monetization === Flags.MONETIZATION_ADS;
    // Falls back to the usual reward when the mode is another one or the product names no reward
    // for it.
    return (isAdsOnly && this.product.mainMonetizationReward) || super.getReward();
  }

  /** Draws an amount from a range. */
  processReward(value: unknown): unknown {
    // [5, 10] gives a number drawn from that range; 7 or a list of another length comes back
    // unchanged.
    return Array.isArray(value) && value.length === 2 ? PseudoRandom.GET().random(value[0], value[1]) : value;
  }

  override getCurrentPrice(): string {
    if (!this.isLimitedVideo) return super.getCurrentPrice();
    // A free turn needs no video, so the price shows no ads icon.
    return this.product.free ? Messages.get('FREE') : `${ICONS_BY_NAME.ads} ${Messages.get('Watch')}`;
  }

  override getButtonText(): string {
    // The limit is sure to exist here, because isLimitedVideo is true only for a tile that has
    // one. For other tiles this is false and the usual text follows.
    const available = this.isLimitedVideo && vandrel.adsLimits.getLimit(this.limit!).available;
    if (!available || vandrel.user.checkAvailable(available)) return super.getButtonText();
    return Messages.get('TileShop.tile.level', { level: this.getAvailableLevel() });
  }
}

export class SoftCurrencyTilePropertySource extends ProductTilePropertySource {
  declare isRealProduct: boolean;

  override onCreate(): void {
    super.onCreate();
    // Read once at creation; the controller uses it to choose between a real purchase and spending
    // coins.
    this.isRealProduct = vandrel.flags.softCurrencyRealProduct;
  }

  hasIconSparkle(): boolean {
    return Boolean(this.product.animation);
  }
}

export class PackProductTilePropertySource extends ProductTilePropertySource {
  override getTitleImage(): FrameHandle | undefined {
    // If the shop has no such frame, the base class supplies the title's picture.
    return (
      findShopFrame(this.isAvailable() ? 'pack_shop_title' : 'pack_shop_title_off') ?? super.getTitleImage()
    );
  }
}

export class OfferProductTilePropertySource extends ProductTilePropertySource {
  get offerData(): OfferData {
    // Offer tiles work only with products that carry offerData.
    return this.product.offerData!;
  }

  override getIcon(): FrameHandle | undefined {
    return findShopFrame(this.offerData.shopIcon);
  }

  override getIconPosition() {
    const position = super.getIconPosition();
    const { iconBg, iconOffsetY = 0 } = this.options;
    // A skin's offset for this offer wins over the option, even when it is 0.
    const bySkin = vandrel.skins.getSlot('offerHardShopIconOffset')?.[this.offerData.offer.name ?? ''];
    // Changes the position in place, so super.getIconPosition has to return a new object with each
    // call. With an iconBg the icon isn't moved.
    if (!iconBg) position.y.dy += bySkin ?? iconOffsetY;
    return position;
  }

  override getTitleText(): string {
    return this.offerData.title ?? '';
  }

  override getReward(): RewardRecord {
    return this.offerData.reward;
  }
}

export class SubscriptionTilePropertySource extends ProductTilePropertySource {
  override getReward(): RewardRecord {
    // A copy, so that changes to the returned reward don't reach the shared config.
    return clone(RewardsConfig.Subscription, true);
  }

  override getTitleText(): string {
    return Messages.get('TileShop.subscription.title');
  }

  override getRewardsIcon(): FrameHandle | undefined {
    return findShopFrame('prem_crown');
  }

  override getTitleImage(): FrameHandle | undefined {
    return findShopFrame('prem_title_bg') ?? super.getTitleImage();
  }

  override getButtonText(): string {
    const { subscription, user, config } = vandrel;
    const available = config.availables.SUBSCRIPTION;
    // The order matters: an active subscriber sees the claim text whatever their level, and the
    // level is named only to players who haven't reached it.
    if (subscription.isActive()) return Messages.get('Claim');
    if (user.checkAvailable(available)) return Messages.get('TileShop.subscription.details');
    return Messages.get('TileShop.tile.level', { level: getLevelOf(available) });
  }

  override isAvailable(): boolean {
    const { subscription } = vandrel;
    // A subscriber can use the button once the reward is ready; anyone else needs a connection to
    // payments.
    return subscription.isActive() ? subscription.isRewardReady() : connector.payments.isConnected();
  }

  hasTitleDescription(): boolean {
    return !Subscription.IsAvailable();
  }

  hasTimerDescription(): boolean {
    return Subscription.IsAvailable() && this.getSubscriptionTimeLeft() > 0;
  }

  hasRewardsDescription(): boolean {
    return Subscription.IsAvailable() && this.getSubscriptionTimeLeft() === 0;
  }

  getDescriptionTitle(): string {
    return Messages.get('TileShop.subscription.reachLvl');
  }

  getSubscriptionTimeLeft(): number {
    // A missing time counts as 0, which selects the rewards, while 3600 selects the countdown.
    return vandrel.subscription.getLeftTime() ?? 0;
  }
}
