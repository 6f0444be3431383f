import { color, type FrameHandle, NineSliceSprite, Node, type Point } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { clamp } from '../../core/texts';
import { vandrel } from '../../vandrel';
import type { PointerTouch } from '../input/PointerTouch';
import { defineStyles } from '../styles/styles';
import { DIR_VERTICAL } from './directions';
import type { ScrollView } from './ScrollView';

export interface ScrollBarOptions {
  image?: FrameHandle;
  /** Opacity of the bar when it is fully shown, 0 to 255. */
  opacity?: number;
  width?: number;
  /** Keeps the picture's own colours. */
  skipColor?: boolean;
}

export interface ScrollBarPadding {
  /** Kept free at both ends of the track. */
  cornerPadding?: number;
  /** From the edge of the view. */
  sidePadding?: number;
}

const STYLE = defineStyles('ScrollBar', { barWidth: 12, cornerPadding: 20, sidePadding: 20 });

/** Pulled beyond a border, the bar shortens as if the content were this many times the pull longer. */
const PULL_WEIGHT = 20;

/** Tells how much of the content is seen and where, and can be dragged. */
export class ScrollBar extends Node {
  static DEFAULT_COLOR = color(52, 65, 87);
  static DEFAULT_MARGIN = 20;
  /** Seconds. */
  static DEFAULT_AUTO_HIDE_TIME = 0.2;
  static DEFAULT_SCROLLBAR_OPACITY = 0.4;

  scroll: ScrollView;
  dir: number;
  options: ScrollBarOptions;
  bar: NineSliceSprite;
  autoHideTime = ScrollBar.DEFAULT_AUTO_HIDE_TIME;
  _marginForLength = ScrollBar.DEFAULT_MARGIN;
  _marginFromBoundary = ScrollBar.DEFAULT_MARGIN;
  _autoHideEnabled = true;
  _autoHideRemainingTime = 0;
  _touching = false;
  /** From the start of the bar to where it was taken. */
  grabOffset = 0;
  private fullOpacity: number;

  constructor(view: ScrollView, direction: number, options: ScrollBarOptions = {}) {
    super();
    this.scroll = view;
    this.dir = direction;
    this.options = options;
    this.fullOpacity = options.opacity ?? 255 * ScrollBar.DEFAULT_SCROLLBAR_OPACITY;
    this.bar = new NineSliceSprite(options.image ?? bundles.scrollbar?.frames.scrollbar_png);
    this.bar.setAnchorPoint(0.5, 0);
    this.addChild(this.bar);
    if (!options.skipColor) this.setColor(ScrollBar.DEFAULT_COLOR);
    if (!this.isVertical()) this.setRotation(90);
    this.cascadeColorEnabled = true;
    this.cascadeOpacityEnabled = true;
    view.barContainer!.addChild(this);
    this.setAutoHideEnabled(false);
    this.setPadding(view.barHandler?.barPadding);
    this.enableDrag();
    this.setWidth(options.width ?? STYLE.barWidth);
  }

  override onEnter(): void {
    super.onEnter();
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    super.update(dt);
    if (!this._autoHideEnabled || this._touching || this._autoHideRemainingTime <= 0) return;
    this._autoHideRemainingTime = Math.max(0, this._autoHideRemainingTime - dt);
    this.display((this._autoHideRemainingTime / this.autoHideTime) * this.fullOpacity);
  }

  /** The opacity of the bar when it is fully shown; while it fades, less is displayed. */
  override get opacity(): number {
    return this.fullOpacity;
  }
  override set opacity(opacity: number) {
    this.setOpacity(opacity);
  }
  override getOpacity(): number {
    return this.fullOpacity;
  }

  override setOpacity(opacity: number): void {
    this.fullOpacity = opacity;
  }

  setPositionFromCorner({ x, y }: Point): void {
    this._marginFromBoundary = this.isVertical() ? x : y;
    this._marginForLength = this.isVertical() ? y : x;
  }

  getPositionFromCorner(): Point {
    const { _marginFromBoundary: side, _marginForLength: corner } = this;
    return this.isVertical() ? { x: side, y: corner } : { x: corner, y: side };
  }

  setWidth(thickness: number): void {
    this.bar.setContentSize(thickness, this.bar.height);
  }

  getActualContentSize(): { width: number; height: number } {
    return this.bar.getContentSize();
  }

  setAutoHideEnabled(enabled: boolean): void {
    this._autoHideEnabled = enabled;
    const hidden = enabled || this._touching || this._autoHideRemainingTime > 0;
    this.display(hidden ? 0 : this.fullOpacity);
  }

  isAutoHideEnabled(): boolean {
    return this._autoHideEnabled;
  }

  setPadding({ cornerPadding, sidePadding }: ScrollBarPadding = {}): void {
    this._marginForLength = cornerPadding ?? STYLE.cornerPadding;
    this._marginFromBoundary = sidePadding ?? STYLE.sidePadding;
    this.onScrolled(this.scroll.scrollHandler.getHowMuchOutOfBoundary());
  }

  onTouchBegan(): void {
    this._touching = true;
  }

  onTouchEnded(): void {
    this._touching = false;
    if (this._autoHideRemainingTime > 0) this._autoHideRemainingTime = this.autoHideTime;
  }

  /** Places and sizes the bar; `outside` is how far the content is pulled beyond its borders. */
  onScrolled(outside: Point): void {
    if (this._autoHideEnabled) {
      this._autoHideRemainingTime = this.autoHideTime;
      this.display(this.fullOpacity);
    }
    const { scroll, _marginForLength: margin, _marginFromBoundary: side } = this;
    const { innerContent, min, max } = scroll;
    const vertical = this.isVertical();
    const pull = Math.abs(vertical ? outside.y : outside.x);
    const view = this.trackLength();
    const content = (vertical ? innerContent.height : innerContent.width) + PULL_WEIGHT * pull;
    const range = vertical ? max.y - min.y : max.x - min.x;
    const position = (vertical ? -innerContent.y : -innerContent.x) + range / 2;
    const length = (view / content) * Math.abs(view - 2 * margin);
    const share = range + pull === 0 ? 0 : clamp(position / (range + pull), 0, 1);
    const start = (view - length - 2 * margin) * share + margin;
    if (vertical) this.setPosition(scroll.width - side, start);
    else this.setPosition(start, side);
    this.bar.setContentSize(this.bar.width, length);
  }

  private enableDrag(): void {
    const { pointerManager } = vandrel;
    pointerManager.create(this.bar, {
      instantDrag: true,
      onDragStart: (touch: PointerTouch) => {
        this.scroll.scrollHandler.stopAutoScroll();
        this.grabOffset = this.trackPlace(touch) - (this.isVertical() ? this.y : this.x);
        return true;
      },
      onDragMoveNotThrottled: (touch: PointerTouch) => {
        const margin = this._marginForLength;
        const way = this.trackLength() - 2 * margin - this.bar.height;
        const percent = ((this.trackPlace(touch) - this.grabOffset - margin) / way) * 100;
        this.scroll.scrollToPercent(percent, 0, this.dir);
        return false;
      },
    });
  }

  private trackPlace(touch: PointerTouch): number {
    const { x, y } = this.scroll.barContainer!.convertToNodeSpace(touch.getLocation());
    return this.isVertical() ? y : x;
  }

  private trackLength(): number {
    return this.isVertical() ? this.scroll.height : this.scroll.width;
  }

  private isVertical(): boolean {
    return this.dir === DIR_VERTICAL;
  }

  /** What is really drawn; `setOpacity` only says how much that is at most. */
  private display(opacity: number): void {
    super.setOpacity(opacity);
  }
}
