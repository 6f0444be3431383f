/*
 * Turns a product into the texts, frames, offsets and states that its tile displays. The product
 * is resolved once at creation, and a product of the ads type also gets a limit; the presence of
 * that limit then switches the badge, button colour, tooltip and counter to the video variant.
 * Answers are computed at each call from the product, the skin and the ads limits, so a rebuild is
 * enough to bring the tile up to date. The controller may replace the product, and it listens
 * through onModelStateChange.
 */
import type { FrameHandle, Node } from '#engine';
import {
  AdsLimits,
  type Availability,
  ICONS_BY_NAME,
  Messages,
  PrefabBuilder,
  Product,
  type Reward,
  type RewardRecord,
  RewardsList,
  RewardsListComponent,
  ScriptComponent,
  type ShopProduct,
  UI,
  VirtualJson,
  vandrel,
  type WindowNode,
} from '#game';

interface Offset {
  dx?: number;
  dy?: number;
}

/** References to the tile's parameters. */
export interface TileOptions {
  product: unknown;
  tab: unknown;
  window: unknown;
}

export interface TileSourceOptions extends TileOptions {
  /** Offsets of the picture: `wrap` for all products, and by item id. */
  iconStyles?: { wrap?: Offset } & Record<string, { wrap?: Offset } | undefined>;
  /** How `createRewards` lays out the rewards. */
  rewards?: { width: number; height: number; margin: { x: number } };
  iconBg?: boolean;
  iconOffsetY?: number;
}

/**
 * Marks the place of an icon inside a text. The string methods insert it, and the icon maps use it
 * as the key of the picture to draw there.
 */
const CUSTOM_ICON = '%%';
const LARGEST_REWARDS = 1.15;

export const findShopFrame = (key: string): FrameHandle | undefined => vandrel.bundles.tile_shop!.frames[key];

/** The number that the player knows the level by. */
export const getLevelOf = (available?: Availability): number => available?.actualLevel ?? 1;

/** Answers what a tile shows. */
export class ProductTilePropertySource extends ScriptComponent<TileSourceOptions> {
  declare product: ShopProduct;
  declare tab: number;
  declare window: WindowNode;
  /** The type of ads of a product that is paid with videos. */
  declare limit?: string;
  /** Set by the controller. */
  declare onModelStateChange?: () => void;

  override onCreate(): void {
    const { options, context } = this;
    this.product = PrefabBuilder.resolveProperty(options.product, context);
    this.tab = PrefabBuilder.resolveProperty(options.tab, context);
    this.window = PrefabBuilder.resolveProperty(options.window, context);
    // Stays unset for other product types, and the rest of the code takes a set limit to mean
    // payment by videos.
    if (this.product.type === Product.TYPE_ADS) this.limit = this.product.getAdsLimit();
  }

  getItemId(): string {
    return this.product.itemId;
  }

  isAvailable(): boolean {
    return this.product.isAvailable();
  }

  // Title

  getTitleText(): string {
    return this.product.title ?? '';
  }

  getTitleString(): string {
    // With a rewards icon the title "Gold" becomes "%%Gold"; without one it stays "Gold".
    return (this.getRewardsIcon() ? CUSTOM_ICON : '') + this.getTitleText();
  }

  getTitleIcons(): Record<string, FrameHandle | undefined> {
    return { [CUSTOM_ICON]: this.getRewardsIcon() };
  }

  getTitleFont(): string {
    const font = PrefabBuilder.resolveFont('SHOP_WINDOW_TILE_TITLE', this.context)!;
    // Tested on the text without the icon mark. A title that the image font cannot draw falls back
    // to the small tile font.
    const isDrawn = UI.ImageFont.IsApplicable(font, this.getTitleText());
    return isDrawn ? 'SHOP_WINDOW_TILE_TITLE' : 'SHOP_WINDOW_SMALL_TILE_TITLE';
  }

  getTitleImage(): FrameHandle | undefined {
    return findShopFrame(this.isAvailable() ? 'shop_title' : 'shop_title_off');
  }

  getDescription(): string | undefined {
    return this.product.description;
  }

  // Picture

  getIcon(): ReturnType<Product['getIcon']> {
    return this.product.getIcon();
  }

  isIconSpine(): boolean {
    return this.getIcon() instanceof VirtualJson;
  }

  isIconSprite(): boolean {
    // Defined as the opposite of the spine check, so exactly one of the two kinds applies to an
    // icon.
    return !this.isIconSpine();
  }

  getIconPosition() {
    const { iconStyles } = this.options;
    // An item's own offsets replace the shared ones as a whole and are not merged. With a shared {
    // dx: 2, dy: 10 } and an item's { dx: 5 }, the result is dx 5 and dy 0.
    const { dx = 0, dy = 0 } = iconStyles?.[this.getItemId()]?.wrap ?? iconStyles?.wrap ?? {};
    return { x: { align: 'center', dx }, y: { align: 'bottom', dy } };
  }

  isBestSellerBadge(): boolean {
    // A product paid with videos does not get this badge, whereas the save badge has no such
    // condition.
    return !this.limit && this.product.badge === 'bestSeller';
  }

  isSaveBadge(): boolean {
    return this.product.badge === 'save';
  }

  hasBadge(): boolean {
    return this.isBestSellerBadge() || this.isSaveBadge();
  }

  // Reward

  getRewardsIcon(): FrameHandle | undefined {
    const { rewardsIcon } = this.product;
    if (!rewardsIcon) return undefined;
    const ofSkin = vandrel.skins.getSlot(rewardsIcon as `${string}_png`) as FrameHandle | undefined;
    // The skin's own picture goes before the common one from the bundle.
    return ofSkin ?? vandrel.bundles.reward_icons!.frames[rewardsIcon];
  }

  getReward(): RewardRecord {
    return this.product.reward ?? {};
  }

  getRewardText(): string {
    const reward = this.getFirstReward();
    // The product's icon comes first, then the known sign of the reward type. If neither exists
    // the mark is used, and getRewardIcons supplies the reward's small icon for it.
    const mark = this.getRewardsIcon() ? CUSTOM_ICON : (ICONS_BY_NAME[reward.type] ?? CUSTOM_ICON);
    return mark + reward.getText('');
  }

  getRewardIcons(): Record<string, FrameHandle | Node> {
    return { [CUSTOM_ICON]: this.getRewardsIcon() ?? this.getFirstReward().getSmallIcon() };
  }

  /** All rewards in a row. */
  createRewards(): Node {
    const { width, height, margin } = this.options.rewards!;
    const reward = this.getReward();
    const rewards = new RewardsList(reward);
    // As many columns as rewards, which keeps them in a single row. Two rewards have their text
    // set horizontally, three or more vertically.
    const columns = rewards.listRewards().length;
    const row = new RewardsListComponent(rewards, {
      font: PrefabBuilder.resolveFont('PACK_TILE_REWARDS_TEXT', this.context),
      small: true,
      columns,
      textDirection: columns > 2 ? UI.VERTICAL : UI.HORIZONTAL,
      margin,
      noShowControls: true,
      // Ads are on or off, so "x1" beside their sign tells nothing.
      hideTextForSingleReward: 'noAds' in reward,
    });
    // Shrinks a wide row into the box, but enlarges a small one to 1.15 at most.
    UI.fitToBox(row, { width, height, maxScale: LARGEST_REWARDS });
    return row;
  }

  private getFirstReward(): Reward {
    // Needs a reward with at least one entry, since callers use the result without a check.
    return new RewardsList(this.getReward()).listRewards()[0]!;
  }

  // Button

  getPrice(): number | undefined {
    return this.product.price;
  }

  getCurrentPrice(): string {
    return this.product.getCurrentPrice();
  }

  currentVideoProgress(): number {
    return this.product.getVideoProgress();
  }

  getButtonText(): string {
    // Compared with 0 exactly, so a product without a price shows its current price text and not
    // the word for free.
    return this.getPrice() === 0 ? Messages.get('FREE') : this.getCurrentPrice();
  }

  getButtonType(): string {
    return this.limit ? 'button_blue' : 'button_green';
  }

  getButtonTooltip(): UI.TooltipOptions | undefined {
    // Without a limit the state is empty, matches neither case below, and there is no tooltip.
    const state = this.limit && vandrel.adsLimits.state(this.limit);
    const location = UI.Tooltip.LOCATION_BELOW;
    if (state === AdsLimits.STATE_LIMITED) return { text: Messages.get('TileShop.tile.adsLimit'), location };
    return state === AdsLimits.STATE_UNAVAILABLE ? { text: this.getLockedText(), location } : undefined;
  }

  // The limit of videos

  getAvailableLevel(): number {
    return getLevelOf(vandrel.adsLimits.getLimit(this.limit!).available);
  }

  /** The countdown is in milliseconds. */
  getProductLimit(): { left?: string; countdown?: number } | undefined {
    // Undefined means that no limit applies, and an empty object that there is one without a
    // numeric maximum. A locked type gives a text, and a used-up one a countdown. Otherwise the
    // rest is counted: with 5 allowed and 2 watched, the text gets the amount 3.
    const { adsLimits } = vandrel;
    const { limit } = this;
    if (!limit) return undefined;
    const state = adsLimits.state(limit);
    if (state === AdsLimits.STATE_UNAVAILABLE) return { left: this.getLockedText() };
    if (state === AdsLimits.STATE_LIMITED) return { countdown: adsLimits.getLimitLeftTime(limit) };
    const most = adsLimits.getWatchLimit(limit);
    if (typeof most !== 'number') return {};
    return { left: Messages.get('TileShop.tile.left', { amount: most - adsLimits.getWatchCount(limit) }) };
  }

  hasLimitLeft(): boolean {
    return Boolean(this.getLimitLeft());
  }

  getLimitLeft(): string | undefined {
    return this.getProductLimit()?.left;
  }

  hasLimitCountdown(): boolean {
    // A countdown of 0 counts as none.
    return Boolean(this.getLimitCountdown());
  }

  getLimitCountdown(): number | undefined {
    return this.getProductLimit()?.countdown;
  }

  /** A countdown on the tile has run out. */
  refresh(): void {
    this.onModelStateChange?.();
  }

  private getLockedText(): string {
    // Reads the level from the limit, so it may be called for video products only.
    return Messages.get('IconLocked.TipDefault', { level: this.getAvailableLevel() });
  }
}
