import type { Point } from '#engine';
import { sign } from '../../core/texts';
import { vandrel } from '../../vandrel';
import type { PointerTouch } from '../input/PointerTouch';
import { defineStyles } from '../styles/styles';
import { DIR_HORIZONTAL, DIR_VERTICAL } from './directions';
import { ScrollMotion, type ScrollMotionSettings } from './ScrollMotion';
import type { ScrollView } from './ScrollView';

/** Gives the way to the next resting place; `forward` is up or to the right. */
export type SnapHandler = (forward: boolean) => Point;

export interface ScrollHandlerSettings extends ScrollMotionSettings {
  mouseScroll?: boolean;
  touchScroll?: boolean;
  outOfBoundaryScale?: number | false;
  snapHandler?: SnapHandler;
  movementThreshold?: number;
}

const STYLE = defineStyles('ScrollHandler', {
  mouseWheelAcceleration: 200,
  mouseWheelMinSpeed: 500,
  mouseWheelMaxSpeed: 2000,
  notchedWheelDelta: 65,
});

const SAMPLES = 5;
/** A finger that rested this long before it lifted gives no inertia. */
const REST_SECONDS = 0.5;
const WHEEL_PAUSE_MS = 100;
const WHEEL_MEMORY_MS = 500;

/** Moves the content of a scroll view with finger and wheel. */
export class ScrollHandler extends ScrollMotion {
  outOfBoundaryScale: number;
  snapHandler?: SnapHandler;
  /** Seconds. */
  snapDuration = 0;
  movementThreshold?: number;

  /** The last moves of the container, from which the speed at the release comes. */
  _touchMoveDisplacements: Point[] = [];
  _touchMoveTimeDeltas: number[] = [];
  _touchMovePreviousTimestamp = 0;
  _skipDragStartSample = false;

  mouseWheelSpeed = 0;
  lastMouseWheelTime = 0;

  constructor(view: ScrollView, settings: ScrollHandlerSettings = {}) {
    const { outOfBoundaryScale = 0.5 } = settings;
    super(view, settings);
    this.outOfBoundaryScale = outOfBoundaryScale || 0;
    this.snapHandler = settings.snapHandler;
    this.movementThreshold = settings.movementThreshold;
    if (settings.mouseScroll !== false) this.enableMouseWheelScroll();
    if (settings.touchScroll !== false) this.enableTouchScroll();
  }

  enableMouseWheelScroll(): void {
    vandrel.pointerManager.create(this.target, {
      onMouseScroll: (scrollY: number, scrollX?: number) => this.handleMouseWheel(scrollY, scrollX),
    });
  }

  enableTouchScroll(): void {
    vandrel.pointerManager.create(this.target, {
      dragDirection: true,
      onDragStart: (touch: PointerTouch) => this.onTouchBegan(touch),
      // Its result would end the drag.
      onDragMoveNotThrottled: (touch: PointerTouch) => {
        this.onTouchMoved(touch);
        return false;
      },
      onDragEnd: (touch: PointerTouch) => this.onTouchEnded(touch),
    });
  }

  setSnapHandler(snapHandler: SnapHandler, seconds: number): void {
    this.snapHandler = snapHandler;
    this.snapDuration = seconds;
  }

  // The finger

  onTouchBegan(touch: PointerTouch): boolean {
    this.stopAutoScroll();
    if (this.target.touchScrollDisabled) return false;
    this.target.stopScrollAction();
    this.handlePress(touch);
    return true;
  }

  onTouchMoved(touch: PointerTouch): void {
    if (!this.target.touchScrollDisabled) this.handleMove(touch);
  }

  onTouchEnded(touch: PointerTouch): void {
    // Disabled in the middle of a drag: the drag must still end, or nothing would ever move again.
    if (!this.target.touchScrollDisabled || this.inTouch) this.handleRelease(touch);
  }

  handlePress(touch: PointerTouch): void {
    this.inTouch = true;
    this.stopAutoScroll();
    this._touchMovePreviousTimestamp = touch.getLastModified();
    this._touchMoveDisplacements.length = 0;
    this._touchMoveTimeDeltas.length = 0;
    // The way to the click threshold is no move of the list.
    this._skipDragStartSample = true;
    this.target.barHandler?.onTouchBegan();
  }

  handleMove(touch: PointerTouch): void {
    if (this.isBelowThreshold(touch)) return;
    const delta = this.getTouchDelta(touch);
    const outside = this.getHowMuchOutOfBoundary(delta, this.outside);
    if (this.bounceEnabled) {
      if (outside.x) delta.x *= this.outOfBoundaryScale;
      if (outside.y) delta.y *= this.outOfBoundaryScale;
    } else {
      delta.x += outside.x;
      delta.y += outside.y;
    }
    this.gatherMoveData(delta, touch);
    this.moveBy(delta);
  }

  handleRelease(touch: PointerTouch): void {
    this.inTouch = false;
    this.gatherMoveData(this.getTouchDelta(touch, true), touch);
    if (this.snapHandler) {
      const { x, y } = this.calcTouchVelocity();
      this.startAutoScroll(this.snapHandler(y > 0 || x > 0), this.snapDuration);
    } else if (!this.startBounceBackIfNeeded()) {
      const velocity = this.calcTouchVelocity();
      if (velocity.x || velocity.y) this.startInertialScroll(velocity);
    }
    this.target.barHandler?.onTouchEnded();
  }

  gatherMoveData(displacement: Point, touch: PointerTouch): void {
    const time = touch.getLastModified();
    if (this._skipDragStartSample) {
      this._skipDragStartSample = false;
    } else {
      while (this._touchMoveDisplacements.length >= SAMPLES) {
        this._touchMoveDisplacements.shift();
        this._touchMoveTimeDeltas.shift();
      }
      this._touchMoveDisplacements.push(displacement);
      this._touchMoveTimeDeltas.push((time - this._touchMovePreviousTimestamp) / 1000);
    }
    this._touchMovePreviousTimestamp = time;
  }

  /** Units a second. */
  calcTouchVelocity(): Point {
    const seconds = this._touchMoveTimeDeltas.reduce((sum, time) => sum + time, 0);
    const velocity = { x: 0, y: 0 };
    if (seconds === 0 || seconds >= REST_SECONDS) return velocity;
    for (const { x, y } of this._touchMoveDisplacements) {
      velocity.x += x;
      velocity.y += y;
    }
    const divisor = Math.max(seconds, 1 / 60);
    velocity.x /= divisor;
    velocity.y /= divisor;
    return velocity;
  }

  /** The last step of the pointer as a way of the container. With `clamp` a pointer outside the view stands still. */
  getTouchDelta(touch: PointerTouch, clamp = false): Point {
    const view = this.target;
    const now = view.convertToNodeSpace(touch.getLocation());
    if (clamp && (now.x < 0 || now.y < 0 || now.x > view.width || now.y > view.height)) return { x: 0, y: 0 };
    const before = view.convertToNodeSpace(touch.getPreviousLocation());
    return {
      x: view.direction & DIR_HORIZONTAL ? (before.x - now.x) / view.zoom : 0,
      y: view.direction & DIR_VERTICAL ? (before.y - now.y) / view.zoom : 0,
    };
  }

  // The wheel

  /** The view's way for a way on the screen. */
  getWheelDelta(x: number, y: number): Point {
    const view = this.target;
    const end = view.convertToNodeSpace({ x, y });
    const start = view.convertToNodeSpace({ x: 0, y: 0 });
    return { x: (end.x - start.x) / view.zoom, y: (end.y - start.y) / view.zoom };
  }

  handleMouseWheel(turnY: number, turnX = 0): void {
    const view = this.target;
    const scrollX = view.direction & DIR_HORIZONTAL ? turnX : 0;
    const scrollY = view.direction & DIR_VERTICAL ? turnY : 0;
    if (!scrollX && !scrollY) return;
    if (scrollX || Math.abs(scrollY) < STYLE.notchedWheelDelta) this.handleFineWheel(scrollX, scrollY);
    else this.handleNotchedWheel(scrollY);
  }

  private isBelowThreshold(touch: PointerTouch): boolean {
    const threshold = this.movementThreshold;
    if (!threshold) return false;
    const now = this.target.convertToNodeSpace(touch.getLocation());
    const before = this.target.convertToNodeSpace(touch.getPreviousLocation());
    return Math.abs(before.x - now.x) < threshold && Math.abs(before.y - now.y) < threshold;
  }

  /** A touchpad moves the content like a finger, but never beyond a border. */
  private handleFineWheel(scrollX: number, scrollY: number): void {
    this.stopAutoScroll();
    this.mouseWheelSpeed = 0;
    this.lastMouseWheelTime = Date.now();
    const { x, y } = this.target.getContainerPosition();
    const delta = this.getWheelDelta(scrollX, scrollY);
    this.moveContainer(this.target.normalizePoint({ x: x + delta.x, y: y + delta.y }));
  }

  /** Each notch starts a run; notches that follow each other make it faster. */
  private handleNotchedWheel(scrollY: number): void {
    const direction = sign(scrollY);
    if (this.getHowMuchOutOfBoundary({ x: 0, y: direction }).y * direction < 0) return;
    const now = Date.now();
    const pause = now - this.lastMouseWheelTime;
    if (pause < WHEEL_PAUSE_MS) return;
    if (pause > WHEEL_MEMORY_MS || direction * this.mouseWheelSpeed < 0) this.mouseWheelSpeed = 0;
    const speed = Math.abs(this.mouseWheelSpeed + STYLE.mouseWheelAcceleration * direction);
    this.mouseWheelSpeed =
      direction * Math.max(STYLE.mouseWheelMinSpeed, Math.min(STYLE.mouseWheelMaxSpeed, speed));
    this.startInertialScroll({ x: 0, y: this.mouseWheelSpeed });
    this.lastMouseWheelTime = now;
  }
}
