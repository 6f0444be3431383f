import { type Node, type Rect, rectContains } from '#engine';
import { vandrel } from '../../vandrel';
import { DIR_HORIZONTAL, DIR_VERTICAL } from '../scroll/directions';
import { BaseScale, MaxInteractiveScale } from '../styles/scales';
import { defineStyles } from '../styles/styles';
import type { PointerOptions } from './PointerOptions';
import type { PointerTouch, WheelScroll } from './PointerTouch';
import { getState, removeState, setState, TargetStates } from './targetStates';

const STYLE = defineStyles('PointerHandler', { clickThreshold: 20 });

/** What views may give a node for its handlers. */
export interface TouchableNode extends Node {
  /** Takes touches even while all others are blocked. */
  passBlocked?: boolean;
  /** The area that can be touched, when it isn't the node's own. */
  clickRect?: Rect;
  /** Direction of a scroll view. */
  direction?: number;
}

/** The node behind a handler: whether a touch meets it, and how it shows that it is pressed or hovered. */
export class PointerTarget {
  static readonly TargetStates = TargetStates;
  static readonly setState = setState;
  static readonly removeState = removeState;
  static readonly getState = getState;

  readonly usesPress: boolean;
  readonly usesLongPress: boolean;
  readonly usesClick: boolean;
  readonly usesDrag: boolean;
  readonly usesPinch: boolean;
  readonly useHover: boolean;
  readonly interactiveScale: boolean;
  readonly clickEffect: string | undefined;
  readonly needsToHandleTouches: boolean;
  readonly needsToHandleMouseMove: boolean;
  readonly needsToHandleMouseScroll: boolean;
  isHovered = false;
  private enabled = true;

  constructor(
    readonly target: TouchableNode,
    readonly options: PointerOptions = {},
  ) {
    const has = (...names: (keyof PointerOptions)[]) => names.some((name) => Boolean(options[name]));
    this.usesPress = has('onPressed', 'onLongPressStart');
    this.usesLongPress = has('onLongPressStart');
    this.usesClick = has('onClick', 'onLongClick', 'onDoubleClick');
    this.usesDrag = has('followPointer', 'onDragMoveNotThrottled', 'onDragStart', 'onDragMove', 'onDragEnd');
    this.usesPinch = has('onPinchZoom');
    this.useHover = has('hover', 'onMouseOver', 'onMouseOut', 'onMouseMove');
    const isMoved = this.usesPinch || this.usesDrag || this.usesPress;
    this.interactiveScale =
      !isMoved && options.interactiveScale !== false && (this.usesClick || this.useHover);
    this.clickEffect = options.effect ?? (this.interactiveScale ? 'ui.button.click' : undefined);
    this.needsToHandleTouches = isMoved || this.usesClick || has('onOuterTouch');
    this.needsToHandleMouseMove = this.useHover || this.interactiveScale;
    this.needsToHandleMouseScroll = has('onMouseZoom', 'onMouseScroll');
  }

  get swallowEvents(): boolean {
    return Boolean(this.options.swallowEvents);
  }

  /** Touches that are followed already run to their end. */
  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
    if (!enabled) this._release();
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  isFocused(touch: PointerTouch | WheelScroll): boolean {
    if (vandrel.focusManager.checkEventNode(this.target)) return true;
    return Boolean(this.options.checkFocus?.(touch as PointerTouch));
  }

  hitTestTouch(touch: PointerTouch | WheelScroll): boolean {
    const { target } = this;
    const point = target.convertToNodeSpace(touch.getLocation());
    const area = target.clickRect ?? { x: 0, y: 0, width: target.width, height: target.height };
    return (
      !target.isFlat() &&
      rectContains(area, point) &&
      target.isDisplayed() &&
      this.isFocused(touch) &&
      !target.isCropped(point)
    );
  }

  /** Hover asks without a touch. */
  protected passesFilter(touch?: PointerTouch | WheelScroll): boolean {
    return !this.options.filter || Boolean(this.options.filter(touch as PointerTouch));
  }

  /** In a list, only moves along its direction tell a drag from a click. */
  isInClickThreshold(touch: PointerTouch): boolean {
    const { direction } = this.target;
    const start = touch.getStartLocation();
    if (this.options.dragDirection) {
      if (direction === DIR_VERTICAL) return Math.abs(start.y - touch.getLocationY()) < STYLE.clickThreshold;
      if (direction === DIR_HORIZONTAL)
        return Math.abs(start.x - touch.getLocationX()) < STYLE.clickThreshold;
    }
    return !this.movedBeyondClickThreshold(touch);
  }

  movedBeyondClickThreshold(touch: PointerTouch): boolean {
    const { x, y } = touch.getStartLocation();
    return (x - touch.getLocationX()) ** 2 + (y - touch.getLocationY()) ** 2 >= STYLE.clickThreshold ** 2;
  }

  /** For moves of a fine pointer. */
  processMouseMove(touch: PointerTouch): void {
    if (!this.needsToHandleMouseMove || !this.enabled) return;
    const { options, target } = this;
    if (options.onMouseOver || options.onMouseOut || options.hover || this.interactiveScale) {
      const isHovered = this.hitTestTouch(touch) && this.passesFilter();
      if (isHovered !== this.isHovered) this.showHovered(isHovered);
    }
    if (options.onMouseMove && vandrel.focusManager.checkEventNode(target)) options.onMouseMove(touch);
  }

  private showHovered(isHovered: boolean): void {
    this.isHovered = isHovered;
    if (isHovered) {
      setState(this, 'hovered');
      this.options.onMouseOver?.();
    } else {
      removeState(this, 'hovered');
      this.options.onMouseOut?.();
    }
    this._updateInteractiveScale();
  }

  protected showPressed(touch: PointerTouch): void {
    setState(this, 'pressed');
    this.options.onStatePressed?.(touch);
    this._updateInteractiveScale();
  }

  protected showReleased(touch?: PointerTouch): void {
    removeState(this, 'pressed');
    if (this.needsToHandleTouches) this.options.onStateReleased?.(touch);
    this._updateInteractiveScale();
  }

  _release(): void {
    if (TargetStates.get(this.target)?.pressed.has(this)) this.showReleased();
    if (this.isHovered) this.showHovered(false);
  }

  /** A pressed node sinks, a hovered one rises. */
  _updateInteractiveScale(): void {
    if (!this.interactiveScale) return;
    const { target } = this;
    const factor = MaxInteractiveScale(target);
    const { x, y } = BaseScale(target);
    if (getState(target, 'pressed')) target.setScale(x / factor, y / factor);
    else if (getState(target, 'hovered')) target.setScale(x * factor, y * factor);
    else target.setScale(x, y);
  }
}
