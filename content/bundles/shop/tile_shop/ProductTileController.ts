/*
 * Drives one product tile of the shop. The source, picked out of the build context when the tile
 * is attached, answers what the tile shows; this code applies the answers to the child nodes and
 * turns taps into purchases. Limit or payment updates lead to updateAvailability, while a changed
 * price or badge leads to a rebuild, after which onReady looks up the button again. A tap runs
 * through onClicked and buy, and adRunning blocks further taps while a video plays.
 */
import { color, type NineSliceSprite, type Node, ScaleTo, Sequence, type Sprite } from '#engine';
import {
  ComponentMap,
  ComponentUtils,
  FingerView,
  fillItem,
  type PointerHandler,
  PrefabBuilder,
  Rebuildable,
  ScriptComponent,
  type ShopProduct,
  UI,
  vandrel,
  WindowComponent,
  type WindowNode,
} from '#game';
import { ProductTilePropertySource, type TileOptions } from './ProductTilePropertySource';

interface Switchable extends Node {
  enable?(): void;
  disable?(): void;
}

const BRIGHT = color(255, 255, 255);
const DULL = color(200, 200, 200);
const DULL_ICON_OPACITY = 180;
const DULL_PLATE_OPACITY = 160;

/** Keeps a tile as available as its product, and buys it at a tap. */
export class ProductTileController<
  Source extends ProductTilePropertySource = ProductTilePropertySource,
> extends ScriptComponent<TileOptions & { noTileClick?: boolean }> {
  declare product: ShopProduct;
  declare window: WindowNode;
  declare source: Source;
  button?: UI.Button;
  /** A video that was started from this tile is playing. */
  adRunning = false;
  private finger?: FingerView;
  private clickHandler?: PointerHandler;

  override onCreate(): void {
    this.product = PrefabBuilder.resolveProperty(this.options.product, this.context);
    this.window = PrefabBuilder.resolveProperty(this.options.window, this.context);
  }

  override onAttach(): void {
    const { focusManager, adsLimits, paymentsLogic } = vandrel;
    // Reversed, so that the latest matching entry wins. The search goes by class and not by key,
    // so a subclass registered under another name is found too.
    const components = Object.values(this.context.propertySources!).reverse();
    this.source = components.find((component) => component instanceof ProductTilePropertySource) as Source;
    if (this.product.currency === 'hard') focusManager.showControlsWhileFocused('MenuBarGoldItem');
    if (this.product.currency === 'soft') focusManager.showControlsWhileFocused('MenuBarCoinsItem');
    const update = () => this.updateAvailability();
    if (this.source.limit) adsLimits.on('update', update, this.node);
    else paymentsLogic.onChangeStatus(update, this.node);
  }

  /** Also after each rebuild. */
  override onReady(): void {
    this.button = this.find<UI.Button>('button');
    // The badge reaches over the neighbour.
    this.node.setLocalZOrder(this.source.hasBadge() ? 1 : 0);
    // This is how the source's refresh reaches the tile's rebuild.
    this.source.onModelStateChange = () => this.updateModelState();
    this.updateAvailability();
    // A hint that was up before a rebuild is set again on the new button.
    if (this.finger) this.addFinger();
  }

  override onClose(): void {
    this.removeFinger();
  }

  /** The same product at its new price. */
  renewProduct(product: ShopProduct): void {
    // Price and badge alone decide: when both are equal the old product object stays and the tile
    // is not rebuilt.
    const isSame = product.getCurrentPrice() === this.product.getCurrentPrice();
    if (isSame && product.badge === this.product.badge) return;
    this.product = product;
    // The source holds its own reference, so both must be swapped before the rebuild reads them.
    this.source.product = product;
    this.updateModelState();
  }

  updateModelState(): void {
    if (!this.window.closed) ComponentMap.get(this.node, Rebuildable)?.rebuild();
  }

  updateAvailability(): void {
    const { source, button, node } = this;
    const isAvailable = source.isAvailable();
    // Two separate answers: during a video an available product has isAvailable true and
    // isClickable false, so its button is disabled while the tile keeps its bright look.
    const isClickable = isAvailable && !this.adRunning;
    if (isClickable) button?.enable();
    else button?.disable();
    button?.setString(source.getButtonText());
    button?.setAttention(isClickable && Boolean(this.product.isAttention?.()));
    this.updateLook(isAvailable);

    // The old handler goes first, since this method runs many times and one tap must not buy
    // twice.
    this.clickHandler?.remove();
    this.clickHandler = undefined;
    if (!isClickable || this.options.noTileClick) return;
    this.clickHandler = UI.onClick(node, () => this.onClicked());
  }

  private updateLook(isAvailable: boolean): void {
    const icon = this.find<Switchable>('icon');
    // An icon with both methods changes its own look. Otherwise the inner iconImage is dimmed, or
    // the icon itself if there is none.
    if (icon?.enable && icon.disable) icon[isAvailable ? 'enable' : 'disable']!();
    else dim(this.find('iconImage') ?? icon, isAvailable, DULL_ICON_OPACITY);
    this.find('iconSparkle')?.setVisible(isAvailable);
    dim(this.find('descriptionBg'), isAvailable, DULL_PLATE_OPACITY);
    const { frames } = vandrel.bundles.badge!;
    this.find<Sprite>('badge')?.setSpriteFrame((isAvailable ? frames.badge_png : frames.badge_off_png)!);
    this.find<NineSliceSprite>('tileTitle')?.setSpriteFrame(this.source.getTitleImage()!);
  }

  private find<Found extends Node>(name: string): Found | undefined {
    return ComponentUtils.findChildByName(this.node, name) as Found | undefined;
  }

  /** Also on a tile that the scroll view has not shown yet. */
  findButton(): UI.Button | undefined {
    // The button is set in onReady, so the tile is filled before the field is read.
    fillItem(this.node);
    return this.button;
  }

  addFinger(): void {
    const button = this.findButton();
    if (button) this.finger = FingerView.hintTap(button);
  }

  removeFinger(): void {
    FingerView.remove(this.finger);
    this.finger = undefined;
  }

  // Buying

  onButtonClicked(): void {
    this.onClicked();
  }

  onClicked(): void {
    this.removeFinger();
    if (vandrel.forces.isRunningForce()) vandrel.forces.closeRunningForce();
    if (this.canBuy()) this.buy(() => this.closeShop());
  }

  /**
   * Subclasses can refuse a purchase here. By then the finger and a running force are already
   * gone.
   */
  canBuy(): boolean {
    return true;
  }

  closeShop(): void {
    WindowComponent.closeIfOpen(this.window);
  }

  buy(onBought: () => void): void {
    if (this.source.limit) {
      this.buyVideoProduct(onBought);
      return;
    }
    this.product.buy((isBought) => {
      if (!isBought) return;
      this.product.logBuyItem();
      onBought();
    });
  }

  /** One more of the videos that the product costs. */
  buyVideoProduct(onBought: () => void): void {
    // Remembered to tell a watched video from an abandoned one. If a product needs 3 videos and
    // progress goes from 1 to 2, it is not bought yet, but the button pops as a sign of progress.
    const watched = this.source.currentVideoProgress();
    // Set before the call, so that a callback that comes at once is not overwritten.
    this.setAdRunning(true);
    this.product.buy((isBought) => {
      if (!this.node.running) return;
      this.setAdRunning(false);
      if (isBought) onBought();
      else if (this.source.currentVideoProgress() !== watched) {
        this.button?.runAction(new Sequence(new ScaleTo(0.2, 1.2), new ScaleTo(0.3, 1)));
      }
    });
  }

  /** A watched video pays even when the tile has gone meanwhile. */
  playRewarded(onWatched: () => void, retry: () => void): void {
    const onFailure = () => this.setAdRunning(false);
    const onSuccess = () => {
      this.setAdRunning(false);
      onWatched();
    };
    this.setAdRunning(true);
    vandrel.rewardedAdsManager.playRewarded(this.source.limit!, onSuccess, onFailure, retry);
  }

  private setAdRunning(on: boolean): void {
    this.adRunning = on;
    // The flag changes even when the node is not running; just the refresh is skipped.
    if (this.node.running) this.updateAvailability();
  }

  // Where the shop opens

  scrollPriority(): number {
    // Zero is falsy, so a plain tile is not picked by this rule when the window chooses where to
    // open.
    return 0;
  }

  wantsScroll(): boolean {
    return false;
  }
}

/**
 * Sets colour and opacity in both directions, so a bright call fully undoes a dull one. A missing
 * node is ignored.
 */
function dim(node: Node | undefined, isBright: boolean, dullOpacity: number): void {
  node?.setColor(isBright ? BRIGHT : DULL);
  node?.setOpacity(isBright ? 255 : dullOpacity);
}
