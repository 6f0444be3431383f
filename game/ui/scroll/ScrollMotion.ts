import type { Point } from '#engine';
import type { ScrollView } from './ScrollView';

export interface ScrollMotionSettings {
  /** False: the content stops at its borders instead of swinging over them. */
  bounceEnabled?: boolean;
  /** Factor of the way and the time that the content runs on. */
  inertialScrollFactor?: number;
}

const INERTIA_SECONDS_OF_WAY = 0.7;
const BOUNCE_BACK_SECONDS = 1;
const BRAKE = 0.05;
const NEARLY_ZERO = 0.0001;
const NOWHERE: Readonly<Point> = { x: 0, y: 0 };

/** What the content of a scroll view does by itself: it runs on, brakes behind a border and springs back. */
export class ScrollMotion {
  target: ScrollView;
  bounceEnabled: boolean;
  inertialScrollFactor: number;
  /** While a finger moves the content, nothing else does. */
  inTouch = false;

  _autoScrolling = false;
  _autoScrollTargetDelta: Point = { x: 0, y: 0 };
  _autoScrollStartPosition: Point = { x: 0, y: 0 };
  _autoScrollTotalTime = 0;
  _autoScrollAccumulatedTime = 0;
  _autoScrollBraking = false;
  _autoScrollBrakingStartPosition: Point = { x: 0, y: 0 };
  _autoScrollCurrentlyOutOfBoundary = false;

  /** Reused by what runs each frame. */
  protected readonly place: Point = { x: 0, y: 0 };
  protected readonly outside: Point = { x: 0, y: 0 };

  constructor(view: ScrollView, { bounceEnabled, inertialScrollFactor }: ScrollMotionSettings = {}) {
    this.target = view;
    this.bounceEnabled = bounceEnabled !== false;
    this.inertialScrollFactor = inertialScrollFactor || 1;
  }

  isProcessing(): boolean {
    return this.inTouch || this._autoScrolling;
  }

  startInertialScroll(velocity: Point): void {
    const factor = INERTIA_SECONDS_OF_WAY * this.inertialScrollFactor;
    const delta = { x: velocity.x * factor, y: velocity.y * factor };
    let seconds = this.calculateAutoScrollTimeByInitialSpeed(Math.hypot(velocity.x, velocity.y));
    if (!this.bounceEnabled) {
      const outside = this.getHowMuchOutOfBoundary(delta);
      if (!this.fltEqualZero(outside)) {
        const way = Math.hypot(delta.x, delta.y);
        delta.x += outside.x;
        delta.y += outside.y;
        if (way > 0) seconds *= Math.hypot(delta.x, delta.y) / way;
      }
    }
    this.startAutoScroll(delta, seconds);
  }

  calculateAutoScrollTimeByInitialSpeed(speed: number): number {
    return Math.sqrt(Math.sqrt(speed / 5)) * this.inertialScrollFactor;
  }

  startAutoScroll(displacement: Point, seconds: number): void {
    const position = this.target.getContainerPosition();
    this._autoScrolling = true;
    this._autoScrollTargetDelta = displacement;
    this._autoScrollStartPosition = position;
    this._autoScrollTotalTime = seconds;
    this._autoScrollAccumulatedTime = 0;
    this._autoScrollBraking = false;
    this._autoScrollBrakingStartPosition = { x: 0, y: 0 };
    const now = this.getHowMuchOutOfBoundary();
    if (this.fltEqualZero(now)) return;
    this._autoScrollCurrentlyOutOfBoundary = true;
    const then = this.getHowMuchOutOfBoundary(displacement);
    if (now.x * then.x <= 0 && now.y * then.y <= 0) return;
    this._autoScrollBraking = true;
    this._autoScrollBrakingStartPosition = position;
  }

  stopAutoScroll(): void {
    this._autoScrolling = false;
  }

  /** The content has grown around what is seen: what runs goes on from there. */
  shift(dy: number): void {
    this._autoScrollStartPosition.y += dy;
    this._autoScrollBrakingStartPosition.y += dy;
  }

  processAutoScroll(dt: number): void {
    if (!this._autoScrolling || this.inTouch) return;
    const factor = this.isNecessaryAutoScrollBrake() ? BRAKE : 1;
    this._autoScrollAccumulatedTime += dt / factor;
    let progress = this.calcAutoScrollPercentage();
    if (Math.abs(progress - 1) <= NEARLY_ZERO) {
      progress = 1;
      this._autoScrolling = false;
    }
    const { place } = this;
    const start = this._autoScrollStartPosition;
    const delta = this._autoScrollTargetDelta;
    const brake = this._autoScrollBrakingStartPosition;
    place.x = brake.x + (start.x + delta.x * progress - brake.x) * factor;
    place.y = brake.y + (start.y + delta.y * progress - brake.y) * factor;
    this.moveContainer(place);
  }

  calcAutoScrollPercentage(): number {
    const total = this._autoScrollTotalTime;
    const elapsed = this._autoScrollAccumulatedTime;
    return elapsed < total ? 1 - (1 - elapsed / total) ** 5 : 1;
  }

  /** A motion that crosses a border from inside brakes; one that started outside is on its way back. */
  isNecessaryAutoScrollBrake(): boolean {
    if (this._autoScrollBraking) return true;
    if (!this.isOutOfBoundary()) {
      this._autoScrollCurrentlyOutOfBoundary = false;
      return false;
    }
    if (this._autoScrollCurrentlyOutOfBoundary) return false;
    this._autoScrollCurrentlyOutOfBoundary = true;
    this._autoScrollBraking = true;
    this._autoScrollBrakingStartPosition = this.target.getContainerPosition();
    return true;
  }

  moveContainer(position: Point): void {
    this.target.scrollToPoint(position);
    this.afterContainerMove();
  }

  afterContainerMove(): void {
    if (!this.isProcessing()) this.startBounceBackIfNeeded();
  }

  /** After a change of zoom the content jumps back onto its border. */
  afterContainerScale(): void {
    const outside = this.getHowMuchOutOfBoundary();
    if (!this.fltEqualZero(outside)) this.startAutoScroll(outside, 0);
  }

  startBounceBackIfNeeded(): boolean {
    if (!this.bounceEnabled || !this.isOutOfBoundary()) return false;
    this.startAutoScroll(this.getHowMuchOutOfBoundary(), BOUNCE_BACK_SECONDS);
    return true;
  }

  /** What brings the container, moved by the displacement, back onto the nearest border; written into `out`. */
  getHowMuchOutOfBoundary(displacement: Readonly<Point> = NOWHERE, out: Point = { x: 0, y: 0 }): Point {
    const { min, max, innerContent } = this.target;
    out.x = wayBack(displacement.x - innerContent.x, min.x, max.x);
    out.y = wayBack(displacement.y - innerContent.y, min.y, max.y);
    return out;
  }

  isOutOfBoundary(): boolean {
    return !this.fltEqualZero(this.getHowMuchOutOfBoundary(NOWHERE, this.outside));
  }

  fltEqualZero({ x, y }: Point): boolean {
    return Math.abs(x) <= NEARLY_ZERO && Math.abs(y) <= NEARLY_ZERO;
  }

  protected moveBy(delta: Point): void {
    const { innerContent } = this.target;
    this.place.x = delta.x - innerContent.x;
    this.place.y = delta.y - innerContent.y;
    this.moveContainer(this.place);
  }
}

function wayBack(position: number, min: number, max: number): number {
  if (position > max) return max - position;
  return position < min ? min - position : 0;
}
