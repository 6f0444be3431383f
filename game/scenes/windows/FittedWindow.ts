import { Node, type Point, type Rect, type Size } from '#engine';
import {
  mergePaddings,
  multPadding,
  type Padding,
  padding,
  paddingAddPadding,
  rectAddPadding,
  rectGetCenter,
  rectSubPadding,
  rectUnionPadding,
} from '../../core/geometry';
import { DOCK_BOTTOM, DOCK_LEFT, DOCK_RIGHT, DOCK_TOP } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { calcBoundaries, type InflateOptions, inflateToBoundaries } from '../../ui/layout/placement';
import { vandrel } from '../../vandrel';
import type { Buttons } from './Buttons';
import type { Decors } from './Decors';
import { getEnlargement } from './enlargement';
import type { Fireworks } from './Fireworks';
import { findShownUpMenu } from './upMenu';
import type { WindowOffer } from './WindowOffer';
import type { WindowPersons } from './WindowPersons';
import type { WindowParams } from './windowParams';
import { WINDOW_STYLE, type WindowStyles } from './windowStyles';

/** What of a window's parameters its layout reads. */
export type FitParams = Pick<
  WindowParams,
  | 'noBorder'
  | 'minWidth'
  | 'minHeight'
  | 'contentPadding'
  | 'belowNotices'
  | 'noScaleAdjustment'
  | 'customTitle'
  | 'enlarged'
>;

/**
 * How a window fits itself into the free part of the screen. First the content finds its place and scale there; frame,
 * paper, border and title are then laid around it.
 *
 * The nodes, from the outside in: the window itself (as big as the scene), `wrapper` (with the title that sticks out),
 * `window` (the frame), `contentWrapper` (with the inner padding), `contentItems` (content and what is below it).
 */
export abstract class FittedWindow extends Node {
  params!: FitParams;
  styles!: WindowStyles;
  /** With paper and wood around the content. */
  withBg!: boolean;
  contentItems!: Node;
  contentWrapper!: Node;
  window!: Node;
  wrapper!: Node & { basePosition?: Point };
  bg?: Node;
  foreground?: Node;
  windowTitle?: Node & { refresh(frame: Node): void };
  decors?: Decors;
  buttons?: Buttons;
  persons?: WindowPersons;
  windowOffer?: WindowOffer;
  fireworks?: Fireworks;
  windowFooter?: Node;
  /** Buttons and text below a window without a frame. */
  tapToContinue?: Node;
  /** How far the title sticks out of the frame. */
  windowPadding!: Padding;
  /** How far a tab strip sticks out of the content. */
  contentWrapperPadding?: Padding;
  private isBelowCounters = false;

  /** Set by subclasses: nodes that the window must not cover. */
  goldInfo?: Node;
  bottomLine?: Node;
  /** Set by subclasses: a strip beside the content. */
  tabs?: Node & { update?(): void; moveUpParent?: Node };

  // Resizes

  onResizeWhileNotLoaded(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    this.setContentSize(width, height);
    this.setPosition(width / 2, height / 2);
  }

  onResize(): void {
    this.onResizeWhileNotLoaded();
    this.windowFooter?.setAlignment(this.styles.Footer);
    this.windowOffer?.update();
  }

  onAfterResize(): void {
    this.compensateSceneZoom();
    const { wrapper } = this;
    wrapper.setScale(1);
    wrapper.setPosition(this.width / 2, this.height / 2);
    this.adjustTapToContinue();
    this.adjustWindowTitle();
    if (!this.params.noScaleAdjustment) {
      this.inflate(this.contentWrapper, {
        padding: this.getContentPadding(),
        lovesPosition: this.getLovedPosition(),
        maxScale: 1,
      });
      this.adjustWrapper();
    }
    this.adjustWindowTitle();
    this.adjustHelpButton();
    this.enlarge();
    this.persons?.update();
    this.decors?.updateAll();
    this.tabs?.update?.();
    wrapper.basePosition = wrapper.getPosition();
  }

  /** As a whole, so that title, cross and wood keep their proportions to the content. */
  private enlarge(): void {
    const maxScale = getEnlargement();
    const { enlarged = this.withBg, noScaleAdjustment } = this.params;
    if (maxScale === 1 || !enlarged || noScaleAdjustment) return;
    this.inflate(this.wrapper, {
      padding: multPadding(this.getOuterPadding(), maxScale),
      lovesPosition: rectGetCenter(this.wrapper.getGlobalBoundingBox()),
      maxScale,
    });
  }

  /**
   * Gives it the place where it can be largest. On a wide screen there is more height beside the counters, and more width
   * below them.
   */
  private inflate(node: Node, options: InflateOptions): void {
    this.placeByCounters(false, node, options);
    if (!vandrel.resolution.isHorizontal()) return;
    const scaleBeside = node.scale;
    this.placeByCounters(true, node, options);
    if (node.scale <= scaleBeside) this.placeByCounters(false, node, options);
  }

  private placeByCounters(isBelow: boolean, node: Node, options: InflateOptions): void {
    this.isBelowCounters = isBelow;
    inflateToBoundaries(node, this.getOverlappingNodes(), options);
  }

  /** First, since all that follows is measured on the screen. */
  private compensateSceneZoom(): void {
    const scene = this.parent;
    if (!scene) return;
    this.setScale(1 / scene.scale);
    this.setPosition(scene.convertToNodeSpace(screenCenter()));
  }

  private getLovedPosition(): Point {
    const { top, bottom } = this.getBorderPadding();
    const { x, y } = screenCenter();
    return { x, y: y + (bottom - top) / 2 };
  }

  adjustWrapper(): void {
    const { contentWrapper, wrapper, window, buttons } = this;
    const content = contentWrapper.getGlobalBoundingBox();
    const inner = this.contentWrapperPadding
      ? rectSubPadding(content, multPadding(this.contentWrapperPadding, contentWrapper.scale))
      : content;
    const bordered = rectAddPadding(inner, this.getBorderPadding());
    const frame = rectAddPadding(bordered, this.getWindowMinPadding(bordered));
    const whole = rectAddPadding(frame, this.windowPadding);

    window.setContentSize(frame.width, frame.height);
    wrapper.setContentSize(whole.width, whole.height);
    this.adjustBackground();
    this.adjustForeground();
    // After the sizes, by which aligned nodes find a place of their own.
    placeAt(wrapper, whole);
    placeAt(window, frame);
    placeAt(contentWrapper, content);
    if (this.withBg && buttons?.contentItemsPosition) {
      const place = this.contentItems.convertToWorldSpace(buttons.contentItemsPosition);
      buttons.setPosition(buttons.parent!.convertToNodeSpace(place));
      buttons.setScale(contentWrapper.scale);
    }
    if (this.styles.alignTop) this.alignTop(whole);
  }

  private alignTop(whole: Rect): void {
    const free = calcBoundaries(this.getOverlappingNodes(), { lovesPosition: this.getLovedPosition() });
    const gap = free.y + free.height - whole.y - whole.height;
    if (gap > 0) this.wrapper.setPosition(this.wrapper.x, this.wrapper.y + gap);
  }

  adjustTapToContinue(): void {
    const { tapToContinue, windowFooter } = this;
    if (!tapToContinue) return;
    const footer = windowFooter?.getBoundingBox();
    const scale = getEnlargement();
    tapToContinue.setScale(scale);
    tapToContinue.setPosition(
      this.wrapper.x,
      (footer ? footer.y + footer.height : 0) + (scale * tapToContinue.height) / 2,
    );
  }

  adjustWindowTitle(): void {
    this.windowTitle?.refresh(this.window);
    this.windowPadding = this.getWindowPadding();
  }

  abstract adjustHelpButton(): void;

  adjustBackground(): void {
    const { bg, window } = this;
    if (!bg) return;
    const scale = this.getBackgroundScale();
    bg.setScale(scale);
    bg.setContentSize(window.width / scale, window.height / scale);
    bg.setPosition(window.width / 2, window.height / 2);
  }

  adjustForeground(): void {
    const { foreground, bg, window } = this;
    if (!foreground || !bg) return;
    const { scale } = bg;
    foreground.setScale(scale);
    let rect: Rect = { x: 0, y: 0, width: window.width, height: window.height };
    const style = this.styles.Foreground;
    if (style) {
      const around = multPadding(padding(style.padding), scale);
      const ofContent = multPadding(padding(style.contentPadding), this.contentWrapper.scale);
      rect = rectSubPadding(rect, mergePaddings([around, ofContent]));
    }
    foreground.setPosition(rect.x, rect.y);
    foreground.setContentSize(rect.width / scale, rect.height / scale);
  }

  // What is kept free

  getBackgroundScale(): number {
    const { border } = this.styles;
    return border && !this.params.noBorder ? forMode(border.scale) : 1;
  }

  getBorderPadding(): Padding {
    const { border } = this.styles;
    const hasBorder = this.withBg && border && !this.params.noBorder;
    return hasBorder ? multPadding(padding(border), this.getBackgroundScale()) : padding();
  }

  /** Padding of the table before the window is built. */
  getBackgroundPadding(): Padding {
    return padding((this.styles ?? WINDOW_STYLE).Background.padding);
  }

  getWindowMinPadding({ width, height }: Size): Padding {
    const { minWidth = WINDOW_STYLE.minWidth, minHeight = WINDOW_STYLE.minHeight } = this.params;
    return padding({ x: Math.max(0, (minWidth - width) / 2), y: Math.max(0, (minHeight - height) / 2) });
  }

  getWindowPadding(): Padding {
    const { windowTitle } = this;
    if (!windowTitle || this.params.customTitle) return padding();
    return rectUnionPadding(this.window.getGlobalBoundingBox(), windowTitle.getGlobalBoundingBox());
  }

  getContentPadding(): Padding {
    const { top, bottom } = this.windowPadding;
    const aroundFrame = paddingAddPadding(this.getOuterPadding(), padding({ top, bottom }));
    return paddingAddPadding(aroundFrame, this.getBorderPadding());
  }

  private getOuterPadding(): Padding {
    return mergePaddings([this.getAskedPadding(), this.getBackgroundPadding()]);
  }

  private getAskedPadding(): Padding {
    const { contentPadding, belowNotices } = this.params;
    if (belowNotices) return padding({ top: vandrel.notification.calcReach() });
    if (typeof contentPadding !== 'number') return padding(contentPadding);
    const { width, height } = vandrel.resolution.getSceneSize();
    return padding({
      left: contentPadding === DOCK_RIGHT ? width / 2 : 0,
      right: contentPadding === DOCK_LEFT ? width / 2 : 0,
      top: contentPadding === DOCK_BOTTOM ? height / 2 : 0,
      bottom: contentPadding === DOCK_TOP ? height / 2 : 0,
    });
  }

  getOverlappingNodes(): Node[] {
    const menu = findShownUpMenu();
    const counters = this.isBelowCounters ? [menu?.node] : (menu?.listNodes() ?? []);
    const own = [this.goldInfo, this.bottomLine, this.windowFooter, this.tapToContinue];
    const nodes = [...counters, ...own, this.windowOffer?.getOverlapNode()];
    return nodes.filter((node) => node !== undefined);
  }
}

/** The middle of the scene on the screen, however far the scene is zoomed. */
function screenCenter(): Point {
  const { width, height } = vandrel.resolution.getSceneSize();
  const { left, bottom } = vandrel.resolution.getSafePadding();
  return { x: left + width / 2, y: bottom + height / 2 };
}

function placeAt(node: Node, screenBox: Rect): void {
  node.setPosition(node.parent!.convertToNodeSpace(rectGetCenter(screenBox)));
}
