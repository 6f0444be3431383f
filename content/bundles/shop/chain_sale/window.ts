/*
 * Runs the chain sale window: the property source supplies texts, sizes and two flags, while the
 * controller drives the tiles, the fading parts and the closing. While rewards are being received,
 * the player's close is held back and a turn of the screen waits until the tiles report the
 * hand-over done. The tiles controller is found in onReady, before showing, resizing or closing
 * makes use of it.
 */
import { DelayTime, FadeIn, FadeOut, type Node, Sequence, type Size } from '#engine';
import {
  type ChainSaleLogic,
  CloseRoundButton,
  ComponentMap,
  ComponentUtils,
  EffectsComponent,
  Messages,
  OfferPropertySource,
  OfferWindowController,
  vandrel,
  WindowComponent,
} from '#game';
import { ChainSaleTilesController } from './ChainSaleTilesController';
import { COLUMN, ROW } from './measures';

const OPEN_SOUND = { bundle: 'chain_sale', sound: 'chain_sale_window_effect' };

export class ChainSaleWindowPropertySource extends OfferPropertySource<ChainSaleLogic> {
  private receivingRewards = false;
  /** A stage has changed behind another window: the lots do not come in anew when this one shows again. */
  private showSilent = false;

  setReceivingRewards(receivingRewards: boolean): void {
    this.receivingRewards = receivingRewards;
  }

  isReceivingRewards(): boolean {
    return this.receivingRewards;
  }

  setShowSilent(): void {
    this.showSilent = true;
  }

  isShowSilent(): boolean {
    return this.showSilent;
  }

  getTitle(): string {
    return Messages.get('ChainSaleWindow.title');
  }

  getLogic(): ChainSaleLogic {
    return this.logic;
  }

  getTimeLeft(): number {
    return this.logic.getTimeLeft();
  }

  isVertical(): boolean {
    return vandrel.resolution.isVertical();
  }

  getWaterSize(): Size {
    // At a scale of 1 this gives 630 by 1014 upright and 1434 by 434 otherwise.
    const { width, height } = this.isVertical() ? COLUMN : ROW;
    return { width: width * vandrel.resolutionScale, height: height * vandrel.resolutionScale };
  }

  getWaterAnimation(): string {
    return this.isVertical() ? 'animation_vertical' : 'animation';
  }

  getFootnoteBox(): { width: number } {
    return { width: this.getWaterSize().width };
  }
}

export class ChainSaleWindowController extends OfferWindowController<ChainSaleLogic> {
  declare tiles: ChainSaleTilesController;

  private get source(): ChainSaleWindowPropertySource {
    return ComponentMap.get(this.node, ChainSaleWindowPropertySource)!;
  }

  override onReady(): void {
    super.onReady();
    const { view, logic, node } = this;
    this.tiles = ComponentUtils.findComponent(node, ChainSaleTilesController)!;
    this.tiles.onAllSold = () => this.closeWindow();
    this.tiles.onHandedOver = () => this.rebuildIfTurned();
    ComponentMap.attach(node, new EffectsComponent({ map: { 'ui.window.open': OPEN_SOUND } }));
    logic.needWait = () => !view.closed;
    // The callback captures the view, so it is taken off the logic when the node is cleaned up.
    node.addCleaner(() => {
      logic.needWait = undefined;
    });
    this.guardClosing();
    view.beforeCloseAnimation = (done) => {
      const cross = ComponentUtils.findChildByName(view, 'closeButton');
      // One that belongs to the frame goes with it.
      if (cross instanceof CloseRoundButton) cross.hide();
      for (const part of this.listFading()) part.runAction(new FadeOut(0.15));
      // A hidden view skips the tiles' animation, but done has to be called on either path.
      if (view.visible) this.tiles.playClosing(done);
      else done();
    };
  }

  /** The player cannot leave during a hand-over. A focus that takes the screen away still closes the window. */
  private guardClosing(): void {
    const component = ComponentMap.get(this.view, WindowComponent)!;
    // Replaced on this one instance, so the prototype keeps the real closing and other windows are
    // not affected.
    component.closeWindow = () => {
      const isHeld = this.source.isReceivingRewards() && vandrel.focusManager.currentWindow() === this.view;
      if (!isHeld) WindowComponent.prototype.closeWindow.call(component);
    };
  }

  override closeWindow(): void {
    // Cleared first, so that the guard does not hold a close which the code itself asks for.
    this.source.setReceivingRewards(false);
    super.closeWindow();
  }

  private listFading(): Node[] {
    const parts = [this.find('timer')!, this.find('footnote')!];
    // Opacity has to cascade, or the children of a part would stay opaque while it fades.
    for (const part of parts) part.setCascadeOpacityEnabledRecursively();
    return parts;
  }

  override onShow(): void {
    super.onShow();
    this.after(1, () => this.logic.onWindowShowUpFinished());
    // A silent or rebuilt show leaves tiles and parts as they stand; the logic is still told, as
    // that is scheduled above.
    if (this.source.isShowSilent() || this.view.isRebuilt) return;
    this.tiles.playAppearing();
    for (const part of this.listFading()) {
      part.setOpacity(0);
      // Timer and footnote begin to show at 0.95 s and are full at 1.1.
      part.runAction(new Sequence(new DelayTime(0.95), new FadeIn(0.15)));
    }
  }

  override onAfterResize(): void {
    super.onAfterResize();
    // A turn skipped during a hand-over is made up for by onHandedOver, set in onReady.
    if (!this.source.isReceivingRewards() && !this.tiles.isSoldOut) this.rebuildIfTurned();
  }

  onTimerFinish(): void {
    this.find('timerFinished')!.setVisible(true);
    this.find('countdown')!.setVisible(false);
  }
}
