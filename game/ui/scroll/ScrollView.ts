import {
  type Action,
  ClippingNode,
  DelayTime,
  easeBackInOut,
  FadeTo,
  Node,
  type Point,
  type Rect,
  Sequence,
} from '#engine';
import { clamp } from '../../core/texts';
import { DIR_BOTH, DIR_HORIZONTAL, DIR_NONE, DIR_VERTICAL, SCROLLS } from './directions';
import { ItemsAhead } from './ItemsAhead';
import { ScrollAction, type ScrollActionOptions } from './ScrollAction';
import type { ScrollBarOptions, ScrollBarPadding } from './ScrollBar';
import { ScrollBarContainer } from './ScrollBarContainer';
import { ScrollBarHandler } from './ScrollBarHandler';
import { ScrollHandler, type SnapHandler } from './ScrollHandler';
import { SmallContentDocker } from './SmallContentDocker';
import { VisibilityHandler } from './VisibilityHandler';
import { ZoomHandler, type ZoomOptions } from './ZoomHandler';

export interface ScrollViewOptions {
  clipping?: boolean;
  scrollBarEnabled?: boolean;
  customScrollbar?: ScrollBarOptions;
  /** Pins content that is smaller than the view to its start, or to its end. */
  dock?: boolean | { toEnd?: boolean };
  zoom?: ZoomOptions;
  mouseScroll?: boolean;
  touchScroll?: boolean;
  outOfBoundaryScale?: number | false;
  inertialScrollFactor?: number;
  snapHandler?: SnapHandler;
  movementThreshold?: number;
  bounceEnabled?: boolean;
  childrenVisibility?: boolean;
  direction?: number;
}

/** A `SCROLLS` value, a point of the content or a node in it. */
export type ScrollTarget = number | Point | Node;

export interface ScrollToOptions extends ScrollActionOptions {
  callback?: () => void;
  easing?: Parameters<ScrollAction['easing']>[0];
}

const BAR_CONTAINER_ZORDER = 2;
const BARS_FADE_SECONDS = 0.3;

/**
 * A window onto one content node that is bigger than the window. Everything is counted in the *container position*:
 * the point of the content, from its centre, that lies in the middle of the view.
 */
export class ScrollView extends ClippingNode {
  static SCROLLS = SCROLLS;
  static DIR_NONE = DIR_NONE;
  static DIR_VERTICAL = DIR_VERTICAL;
  static DIR_HORIZONTAL = DIR_HORIZONTAL;
  static DIR_BOTH = DIR_BOTH;

  options: ScrollViewOptions;
  direction = ScrollView.DIR_NONE;
  /** The smallest and the largest container position. */
  min: Point = { x: 0, y: 0 };
  max: Point = { x: 0, y: 0 };
  zoom = 1;
  /** Set by callers to hold the content still under the finger. */
  touchScrollDisabled?: boolean;
  touchZoomDisabled?: boolean;
  readonly centerNode = new Node();
  readonly innerContent: Node;
  barContainer?: ScrollBarContainer;
  barHandler?: ScrollBarHandler;
  scrollHandler: ScrollHandler;
  visibilityHandler?: VisibilityHandler;
  smallContentDocker?: SmallContentDocker;
  zoomHandler?: ZoomHandler;
  private scrollAction?: Action;
  private readonly itemsAhead = new ItemsAhead();

  constructor(content: Node, options: ScrollViewOptions = {}) {
    super();
    this.options = options;
    this.innerContent = content;
    this.setClippingEnabled(options.clipping !== false);
    this.setAnchorPoint(0.5, 0.5);
    this.addChild(this.centerNode);
    if (options.scrollBarEnabled !== false) this.createBars();
    if (options.dock) this.smallContentDocker = new SmallContentDocker(this, options.dock);
    if (options.zoom) this.zoomHandler = new ZoomHandler(this, options.zoom);
    this.scrollHandler = new ScrollHandler(this, {
      mouseScroll: !options.zoom && options.mouseScroll !== false,
      touchScroll: options.touchScroll,
      outOfBoundaryScale: options.outOfBoundaryScale,
      inertialScrollFactor: options.inertialScrollFactor,
      snapHandler: options.snapHandler,
      movementThreshold: options.movementThreshold,
      bounceEnabled: options.bounceEnabled,
    });
    content.setAnchorPoint(0.5, 0.5);
    content.setPosition(0, 0);
    this.centerNode.addChild(content);
    if (options.childrenVisibility !== false) this.visibilityHandler = new VisibilityHandler(this);
    this.scheduleUpdate();
  }

  /** Called after every move. */
  onUpdatePositionListener(): void {}

  /** Called after every change of zoom. */
  onUpdateZoomListener(): void {}

  override setContentSize(width: number | { width: number; height: number }, height?: number): void {
    const { width: oldWidth, height: oldHeight } = this;
    super.setContentSize(width, height);
    if (this.width === oldWidth && this.height === oldHeight) return;
    this.barContainer?.setContentSize(this.width, this.height);
    this.centerNode.setPosition(this.width / 2, this.height / 2);
    this.calcBorders();
    this.smallContentDocker?.dock();
    this.scrollToPoint(this.normalizePoint(this.getContainerPosition()));
  }

  updateVisibility(): void {
    this.visibilityHandler?.updateVisibility();
  }

  /** The part of the content that can be seen, in the content's own space. */
  getVisibleRect(): Rect {
    const { x, y } = this.getContainerPosition();
    const scale = this.centerNode.scale;
    return {
      x: Math.round(x - this.min.x),
      y: Math.round(y - this.min.y),
      width: Math.round(this.width / scale),
      height: Math.round(this.height / scale),
    };
  }

  isVisiblePoint({ x, y }: Point): boolean {
    const rect = this.getVisibleRect();
    return x >= rect.x && x <= rect.x + rect.width && y >= rect.y && y <= rect.y + rect.height;
  }

  /** Wholly inside the view. */
  isVisibleNode(node: Node): boolean {
    const { x, y, width, height } = node.getGlobalBoundingBox();
    return (
      this.isVisiblePoint(this.innerContent.convertToNodeSpace({ x, y })) &&
      this.isVisiblePoint(this.innerContent.convertToNodeSpace({ x: x + width, y: y + height }))
    );
  }

  calcBorders(): void {
    const { min, max, innerContent } = this;
    min.x = min.y = max.x = max.y = 0;
    if (this.width + this.height === 0) return;
    const scale = this.centerNode.scale;
    // Whole numbers outwards, so that the last row is never cut by half a unit.
    max.x = Math.max(0, Math.ceil(innerContent.width / 2 - this.width / (2 * scale)));
    max.y = Math.max(0, Math.ceil(innerContent.height / 2 - this.height / (2 * scale)));
    min.x = 0 - max.x;
    min.y = 0 - max.y;
    this.updateDirection();
    this.barHandler?.reset();
  }

  scrollToDefault(): void {
    this.scrollTo(ScrollView.SCROLLS.UPPER_LEFT);
  }

  /** To be called after the content has changed its size or its children. */
  updateInnerContent(): void {
    this.calcBorders();
    this.visibilityHandler?.reset();
    this.smallContentDocker?.dock();
    this.scrollToPoint(this.normalizePoint(this.getContainerPosition()));
  }

  /** The container position that shows the target, which may lie beyond the borders. */
  outOfBoundariesVector(target: ScrollTarget, padding?: Partial<Point>): Point {
    const { x: paddingX = 0, y: paddingY = 0 } = padding ?? {};
    switch (target) {
      case ScrollView.SCROLLS.UPPER_LEFT:
        return { x: this.min.x + paddingX, y: this.max.y + paddingY };
      case ScrollView.SCROLLS.CENTER:
        return { x: paddingX, y: paddingY };
      case ScrollView.SCROLLS.LOWER_RIGHT:
        return { x: this.max.x + paddingX, y: this.min.y + paddingY };
    }
    let place = target as Point;
    if (target instanceof Node) {
      const { x, y, width, height } = target.getGlobalBoundingBox();
      place = this.innerContent.convertToNodeSpace({ x: x + width / 2, y: y + height / 2 });
    }
    return {
      x: place.x - this.innerContent.width / 2 - paddingX,
      y: place.y - this.innerContent.height / 2 - paddingY,
    };
  }

  /** The callback runs at the end, also when a touch or another scroll ends this one early. */
  scrollTo(target?: ScrollTarget | null, duration?: number, options: ScrollToOptions = {}): void {
    const { callback, easing, ...rest } = options;
    if (target === undefined || target === null) {
      callback?.();
      return;
    }
    const place = this.normalizePoint(this.outOfBoundariesVector(target, options.padding));
    if (!duration) {
      this.jumpTo(place);
      callback?.();
      return;
    }
    const action = new ScrollAction(place, { ...rest, duration, targetPoint: true });
    action.easing(easing ?? easeBackInOut());
    if (callback) action.setFinalize(callback);
    this.runAction(action);
  }

  scrollBy(delta: Point, duration?: number, options?: ScrollToOptions): void {
    const { x, y } = this.getCurrentPosition();
    this.scrollTo({ x: x + delta.x, y: y + delta.y }, duration, options);
  }

  override update(dt: number): void {
    super.update(dt);
    this.scrollHandler.processAutoScroll(dt);
    if (!this.visibilityHandler) return;
    this.visibilityHandler.fillVisible();
    this.itemsAhead.update(this.visibilityHandler, dt);
  }

  normalizePoint({ x, y }: Point): Point {
    return { x: clamp(x, this.min.x, this.max.x), y: clamp(y, this.min.y, this.max.y) };
  }

  getContainerPosition(): Point {
    // 0 - 0 is 0, where -0 would show up in texts and comparisons.
    return { x: 0 - this.innerContent.x, y: 0 - this.innerContent.y };
  }

  /** The point of the content in the middle of the view, in the content's own space. */
  getCurrentPosition(): Point {
    const { x, y } = this.getContainerPosition();
    return { x: x + this.innerContent.width / 2, y: y + this.innerContent.height / 2 };
  }

  /** The one place where the content moves. */
  scrollToPoint({ x, y }: Point): void {
    this.innerContent.setPosition(0 - x, 0 - y);
    this.updateVisibility();
    this.itemsAhead.onMove();
    this.barHandler?.updatePos();
    this.onUpdatePositionListener();
  }

  getScrollPercent(): Point {
    const { min, max, innerContent } = this;
    return {
      x: max.x === min.x ? 0 : (innerContent.x - min.x) / (max.x - min.x),
      y: max.y === min.y ? 0 : (innerContent.y - min.y) / (max.y - min.y),
    };
  }

  /** 0 is the bottom or the left border, 100 the top or the right one. */
  scrollToPercent(percent: number, duration?: number, direction?: number): void {
    const share = clamp(percent, 0, 100) / 100;
    const { min, max } = this;
    const place = this.getContainerPosition();
    const axis =
      direction ||
      (this.direction & ScrollView.DIR_VERTICAL ? ScrollView.DIR_VERTICAL : ScrollView.DIR_HORIZONTAL);
    if (axis === ScrollView.DIR_VERTICAL) place.y = min.y + (max.y - min.y) * share;
    else place.x = min.x + (max.x - min.x) * share;
    if (duration) {
      this.runAction(new ScrollAction(place, { duration, targetPoint: true }).easing(easeBackInOut()));
    } else this.jumpTo(place);
  }

  setScrollAction(action: Action): void {
    this.stopScrollAction();
    this.scrollAction = action;
  }

  stopScrollAction(): void {
    const action = this.scrollAction;
    if (!action) return;
    // Forgotten first: its callback may start the next scroll.
    this.scrollAction = undefined;
    this.stopAction(action);
    action.stop();
    this.scrollHandler.afterContainerMove();
  }

  stopAutoScroll(): void {
    this.stopScrollAction();
    this.scrollHandler.stopAutoScroll();
  }

  updateDirection(): void {
    const { min, max, options } = this;
    this.direction =
      options.direction ||
      (max.y > min.y ? ScrollView.DIR_VERTICAL : 0) | (max.x > min.x ? ScrollView.DIR_HORIZONTAL : 0);
  }

  setDirection(direction: number): void {
    this.options.direction = direction;
    this.updateDirection();
    this.smallContentDocker?.undock();
    this.updateInnerContent();
  }

  getInnerContainer(): Node {
    return this.innerContent;
  }

  setBarPadding(padding: ScrollBarPadding): void {
    this.barHandler?.setPadding(padding);
  }

  /**
   * Gives the content a new size; its upper left corner stays where it is on the screen. Children that shall stay
   * too move by the shift that is returned.
   */
  afterContainerSizeChanged(size: { width: number; height: number }): Point {
    this.stopScrollAction();
    this.stopAutoScroll();
    const { centerNode, innerContent } = this;
    const oldOrigin = this.contentOrigin();
    const corner = centerNode.convertToWorldSpace({
      x: innerContent.x - innerContent.width / 2,
      y: innerContent.y + innerContent.height / 2,
    });
    innerContent.setContentSize(size.width, size.height);
    this.calcBorders();
    const { x, y } = centerNode.convertToNodeSpace(corner);
    innerContent.setPosition(this.normalizePoint({ x: x + size.width / 2, y: y - size.height / 2 }));
    this.updateInnerContent();
    const origin = this.contentOrigin();
    return { x: oldOrigin.x - origin.x, y: oldOrigin.y - origin.y };
  }

  override getCropContainer(): Rect {
    if (!this.smallContentDocker?.isDocked()) return { x: 0, y: 0, width: this.width, height: this.height };
    const { x, y, width, height } = this.innerContent.getBoundingBox();
    return { x: x + this.width / 2, y: y + this.height / 2, width, height };
  }

  private jumpTo(place: Point): void {
    // A list that still runs from a fling would go on from its old place in the next frame.
    this.stopAutoScroll();
    this.scrollToPoint(place);
  }

  private contentOrigin(): Point {
    return this.centerNode.convertToNodeSpace(this.innerContent.convertToWorldSpace({ x: 0, y: 0 }));
  }

  private createBars(): void {
    const container = new ScrollBarContainer();
    this.barContainer = container;
    this.addChild(container, BAR_CONTAINER_ZORDER);
    container.cascadeOpacityEnabled = true;
    container.setOpacity(0);
    container.runAction(new Sequence(new DelayTime(BARS_FADE_SECONDS), new FadeTo(BARS_FADE_SECONDS, 255)));
    this.barHandler = new ScrollBarHandler(this, this.options.customScrollbar);
  }
}
