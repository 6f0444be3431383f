/*
 * Runs the shop window from its first layout to its closing animation. Once the window is ready it
 * collects the tiles and named parts, sizes the title and subscribes to price and offer changes.
 * Each resize then sizes the title first and arranges tiles and scroll afterwards. The first show
 * scrolls to a chosen tile, while later shows keep the position. Closing goes through
 * beforeCloseAnimation, which must call its callback for the window to finish.
 */
import { CallFunc, DelayTime, type Node, type Rect, Sequence } from '#engine';
import {
  AlignmentComponent,
  ComponentMap,
  Flags,
  fillItem,
  findShownUpMenu,
  Messages,
  MinimalDialogue,
  type PaddingLike,
  PrefabWindowController,
  padding,
  rectSubPadding,
  ScrollView,
  ShopProductSource,
  ShopWindow,
  type Tabs,
  UI,
  vandrel,
  vandrelEvents,
  WindowComponent,
} from '#game';
import { BottomDecor } from './BottomDecor';
import { ProductTileController } from './ProductTileController';
import { ShopHeader } from './ShopHeader';
import type { ShopWindowPropertySource } from './ShopWindowPropertySource';
import { arrangeTiles, type GridStyle, placeScroll, type ScrolledParts } from './shopLayout';
import { fadeTitle, hideTiles, raiseTitle, showTiles } from './shopMotions';

export interface ShopStyles {
  grid: GridStyle;
  title: { offsetY: number; padding: { x: number }; minWidth: number; minWidthVertical: number };
  vertical: { scale: number };
  header: { paddingX: number };
  /** What of the window and of its title the hint about videos may cover. */
  boundingBoxPadding: { x: number; y: number; title: PaddingLike };
}

const HINT_DELAY_SECONDS = 0.2;
const HINT_SECONDS = 3;

/** The life of the shop's window: its layout, the tile at which it opens, its coming and going. */
export class ShopWindowController extends PrefabWindowController<{ styles: ShopStyles }> {
  declare source: ShopWindowPropertySource;
  tiles: Node[] = [];
  /**
   * Unset when the prefab lacks the scroll, its content or the grid; layout and scrolling are then
   * skipped.
   */
  private parts?: ScrolledParts;
  private title?: Node;
  private headingTabs?: Tabs;
  private header?: ShopHeader;
  private bottomDecor?: BottomDecor;
  private scrolledToTile = false;
  private arrangedMode?: number;

  override onCreate(): void {
    super.onCreate();
    this.source = this.context.propertySources!.ShopWindowPropertySource as ShopWindowPropertySource;
    // Other shop windows look for this name to learn whether the tab is already open.
    this.source.view.name = `shopwindow_tab${this.source.tab}`;
  }

  override onReady(): void {
    const { view, tab, builtTiles } = this.source;
    this.tiles = [...builtTiles];
    // Comes before onResize, which works on the title, header and decor found here.
    this.findParts();
    this.onResize();
    view.withShadow = true;
    view.beforeCloseAnimation = (done) => this.beforeCloseAnimation(done);
    vandrel.metrics.logEvent(vandrelEvents.STATS.SHOP_OPEN + tab);
    // Reports the window's own tab, for which onHeadingTabChanged returns early.
    this.headingTabs?.activateTab(tab);
    this.showVideoHint();
    const renew = () => this.renewProducts();
    vandrel.paymentsLogic.onChangeStatus(renew, this.node);
    for (const { offerData } of this.source.products) offerData?.offer.on('outdated', renew, this.node);
  }

  /** While the shop is open its prices may come, or change with the country, and other devices buy its offers. */
  private renewProducts(): void {
    // Asked anew and compared with the tiles by item id and position. The same ids in the same
    // order let each tile take its new product in place; an added, removed or moved product needs
    // a rebuild.
    const products = ShopProductSource.listProductsToDisplay(this.source.tab);
    const controllers = this.tiles.map((tile) => this.getTileController(tile));
    const isSameList =
      products.length === controllers.length &&
      products.every(({ itemId }, index) => itemId === controllers[index]!.product.itemId);
    if (!isSameList) this.rebuild();
    else for (const [index, product] of products.entries()) controllers[index]!.renewProduct(product);
  }

  private findParts(): void {
    const scroll = this.find<ScrollView>('shopScroll');
    const [content, grid, header, decor] = ['shopContent', 'shopGrid', 'header', 'bgBottom'].map((name) =>
      this.find(name),
    );
    this.headingTabs = this.find<Tabs>('headingTabs');
    if (this.headingTabs) this.headingTabs.onTabChanged = (id) => this.onHeadingTabChanged(id);
    this.title = this.find('titleBg');
    this.header = header && new ShopHeader(header, this.options.styles.header.paddingX);
    if (!scroll || !content || !grid) {
      // With no scroll view to fill tiles as they appear, all are filled at once.
      this.tiles.forEach(fillItem);
      return;
    }
    this.parts = { scroll, content, grid, notice: this.find('paymentNotice') };
    // The view hides the tiles that it does not show, and not the grid as a whole.
    Object.assign(content, { getChildrenItems: () => this.tiles });
    scroll.visibilityHandler!.visibilityCheckList = this.tiles;
    this.bottomDecor = decor && new BottomDecor(decor, scroll);
    scroll.onUpdatePositionListener = () => this.bottomDecor?.update();
  }

  getTitle(): string {
    return this.source.getTitleKey();
  }

  getTileController(tile: Node): ProductTileController {
    return ComponentMap.get(tile, ProductTileController)!;
  }

  // Layout

  /** Tabs take the title's place, and so does the band across an upright screen. */
  private hasTitle(): boolean {
    return !this.headingTabs && !(this.header && this.source.isVertical());
  }

  override onResize(): void {
    const { title, header } = this;
    // Forgets the visibility kept from an earlier cover, so that updateTitle checks the counters
    // again.
    if (header) header.titleVisibility = undefined;
    header?.node.setVisible(this.source.isVertical());
    title?.setVisible(this.hasTitle());
    // A title still moving would otherwise carry on towards its place in the old layout.
    title?.stopAllActions();
    this.node.setContentSize(vandrel.resolution.getSceneSize());
    this.bottomDecor?.updateScale();
    if (!title) return;
    const style = this.options.styles.title;
    const least = this.source.isVertical() ? style.minWidthVertical : style.minWidth;
    // Wide enough for the text with padding on both sides, but not below the minimum. A text of
    // 300 with padding 40 gives 380, and a minimum of 400 would win over it. The alignment is
    // applied afterwards because it depends on the new width.
    title.setContentSize(Math.max(least, this.find('titleText')!.width + 2 * style.padding.x), title.height);
    ComponentMap.get(title, AlignmentComponent)?.apply();
  }

  override onAfterResize(): void {
    const { parts, bottomDecor, header } = this;
    if (!parts) return;
    const { styles } = this.options;
    // Adds the part of the background that lies below zero: a decor 200 high with a background
    // starting at -50 counts as 250.
    const decorHeight = bottomDecor ? bottomDecor.height - vandrel.resolution.getBgRect().y : 0;
    // Tiles are arranged first, then the scroll is placed around them, and only then can a tile be
    // scrolled to.
    arrangeTiles(parts.grid, this.tiles, styles.grid);
    placeScroll(parts, UI.calcBoundaries(this.getOverlappingNodes()), decorHeight, styles.vertical.scale);
    // Tiles that fitted into one layout would show their middle in the next, cut in half at both ends.
    const { mode } = vandrel.resolution;
    if (this.scrolledToTile && mode !== this.arrangedMode) this.showChosenTile();
    this.arrangedMode = mode;
    header?.updateSize();
    this.updateTitleDynamicPosition();
    bottomDecor?.update();
  }

  /** What the tiles must not cover. */
  getOverlappingNodes(): Node[] {
    // On an upright screen the header band takes the title's part, if there is one. Missing nodes
    // are dropped from the list below.
    const heading = (this.source.isVertical() && this.header?.node) || this.title;
    return [...(findShownUpMenu()?.listNodes() ?? []), heading, this.headingTabs].flatMap(
      (node) => node ?? [],
    );
  }

  updateTitleDynamicPosition(): void {
    this.header?.updateTitle();
  }

  // Coming and going

  /** Also when a window that lay over the shop has closed. */
  override onShow(): void {
    const { view } = this.source;
    if (view.closed) return;
    vandrel.effects.fire('ui.window.open', view);
    // Scrolling comes before the filling and the animation below, so that these work on the tiles
    // at the final position. The flag keeps the player's own position when the shop is shown
    // again.
    if (!this.scrolledToTile) this.scrollToTile();
    this.scrolledToTile = true;
    this.parts?.scroll.visibilityHandler?.fillVisible();
    showTiles(this.tiles);
    if (this.title && this.hasTitle()) raiseTitle(this.title, this.options.styles.title.offsetY);
    this.bottomDecor?.show();
    this.updateTitleDynamicPosition();
  }

  override onHide(): void {
    this.header?.rememberTitle();
  }

  scrollToTile(): void {
    const tile = this.showChosenTile();
    if (tile && this.source.shopOptions.finger) this.getTileController(tile).addFinger();
  }

  private showChosenTile(): Node | undefined {
    const tile = this.selectTileForScroll();
    const scroll = this.parts?.scroll;
    // Back to the top first, so that the visibility check below is made from the shop's starting
    // position.
    scroll?.scrollTo(ScrollView.SCROLLS.UPPER_LEFT, 0);
    // A tile that can be seen from the beginning needs no scroll, which would cut the offers above it in half.
    if (tile && scroll && !scroll.isVisibleNode(tile)) scroll.scrollTo(tile, 0);
    return tile;
  }

  selectTileForScroll(): Node | undefined {
    const { attention = [] } = this.source.shopOptions;
    // Ordered by weight: a tile that matches an earlier rule beats those that match a later one,
    // and within a rule the first tile in the list wins. If tile 2 has a badge and tile 5 is in
    // the attention list, tile 5 is chosen. With no match the shop stays at the top.
    const rules: ((tile: ProductTileController) => unknown)[] = [
      ({ product }) => attention.includes(product.itemId),
      ({ product }) => product.isAttention?.(),
      (tile) => tile.scrollPriority(),
      ({ source }) => source.hasBadge(),
      (tile) => tile.wantsScroll(),
    ];
    const controllers = this.tiles.map((tile) => this.getTileController(tile));
    return rules.flatMap((rule) => controllers.filter(rule))[0]?.node;
  }

  closeShop(): void {
    WindowComponent.closeIfOpen(this.source.view);
  }

  beforeCloseAnimation(done: () => void): void {
    const { forces, effects, metrics } = vandrel;
    // Ends a running force before the tiles it may point to move away.
    if (forces.isRunningForce()) forces.closeRunningForce();
    effects.fire('ui.window.close', this.source.view);
    metrics.logEvent(vandrelEvents.STATS.SHOP_CLOSE);
    this.find('closeButton')?.setVisible(false);
    if (this.headingTabs) this.headingTabs.setVisible(false);
    else if (this.title && this.hasTitle()) fadeTitle(this.title);
    this.bottomDecor?.hide();
    // The time that the tiles need to leave. The callback waits for it, or runs at once when there
    // is nothing to wait for.
    const seconds = hideTiles(this.tiles);
    if (seconds) this.node.runAction(new DelayTime(seconds).setFinalize(done));
    else done();
  }

  override onClose(): void {
    this.source.shopOptions.onClose?.();
  }

  onHeadingTabChanged(selectedId: string): void {
    const { view, tab } = this.source;
    if (Number(selectedId) === tab) return;
    const { focusManager } = vandrel;
    // Compares with the names given in onCreate, so a tab that is already open is not opened a
    // second time.
    const isOpen = focusManager.listWindows().some(({ name }) => name === `shopwindow_tab${selectedId}`);
    if (!isOpen) {
      const focus = { focus: `ShopWindowTab${selectedId}`, stack: true, keepControls: true };
      focusManager.showWindow(focus, () => new ShopWindow({ tab: Number(selectedId) }));
    }
    // Cleared before closing, so that a change of tabs skips the closing effect, the tile
    // animation and the close event. The new tab's window has been requested by then.
    view.beforeCloseAnimation = undefined;
    this.closeShop();
  }

  // Where everything is paid with videos

  showVideoHint(): void {
    const { view, tab } = this.source;
    // The hint belongs to the hard currency tab, and only where monetization is set to ads.
    if (tab !== ShopWindow.TABS.HARD_CURRENCY || vandrel.flags.monetization !== Flags.MONETIZATION_ADS)
      return;
    const show = () => {
      const hint = new MinimalDialogue({
        text: Messages.get('VideoShopMinimal'),
        rects: this.getMinimalDialogueRects(),
      });
      view.addChild(hint);
      hint.display();
      // The hint may have gone before its time is up, so it is removed only if still running.
      view.runAction(new DelayTime(HINT_SECONDS).setFinalize(() => hint.running && hint.remove()));
    };
    // Both waits run on the view, the node that also holds the hint.
    view.runAction(new Sequence(new DelayTime(HINT_DELAY_SECONDS), new CallFunc(show)));
  }

  getMinimalDialogueRects(): Rect[] {
    // Splits the title's own padding from x and y, which shrink the window's box. Without a title
    // the window's box is the only one returned.
    const { title, ...ofWindow } = this.options.styles.boundingBoxPadding;
    const shrink = (node: Node, by: PaddingLike) => rectSubPadding(node.getSceneBoundingBox()!, padding(by));
    return [shrink(this.node, ofWindow), ...(this.title ? [shrink(this.title, title)] : [])];
  }
}
