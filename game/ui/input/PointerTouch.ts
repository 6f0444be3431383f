import type { Node, Point } from '#engine';
import type { PointerHandler } from './PointerHandler';

/** One event of a pointer, in the coordinates of the scene: origin at the lower left, y up. */
export interface PointerSample {
  pointerId: number;
  location: Point;
  clientX: number;
  clientY: number;
  timestamp: number;
  button: number;
}

/** One contact, from press to release. Handlers write down on it who claimed it. */
export class PointerTouch {
  _id: number;
  _point: Point;
  _startPoint: Point;
  _prevPoint: Point;
  _button: number;
  _lastModified: number;
  _stopped = false;

  /** The only handler that may still act on the touch, and the gesture for which it took it. */
  handler?: PointerHandler;
  gesture?: number;
  /** The innermost node that accepted the touch, with all its ancestors: nobody else gets it. */
  nodes?: Set<Node>;
  innermost?: PointerHandler;
  /** Something under the pointer can be clicked, so drags wait until the pointer has really moved. */
  useThreshold?: boolean;
  pinchTouch?: PointerTouch;
  pinchPrevPosition?: Point;

  constructor(sample: PointerSample) {
    this._id = sample.pointerId;
    this._point = { ...sample.location };
    this._startPoint = { ...sample.location };
    this._prevPoint = { ...sample.location };
    this._button = sample.button;
    this._lastModified = sample.timestamp;
  }

  getID(): number {
    return this._id;
  }
  getLocation(): Point {
    return { ...this._point };
  }
  getLocationX(): number {
    return this._point.x;
  }
  getLocationY(): number {
    return this._point.y;
  }
  getPreviousLocation(): Point {
    return { ...this._prevPoint };
  }
  getStartLocation(): Point {
    return { ...this._startPoint };
  }
  getDelta(): Point {
    return { x: this._point.x - this._prevPoint.x, y: this._point.y - this._prevPoint.y };
  }
  getLastModified(): number {
    return this._lastModified;
  }
  getButton(): number {
    return this._button;
  }
  stopPropagation(): void {
    this._stopped = true;
  }

  update({ location, timestamp }: PointerSample): void {
    this._prevPoint = this._point;
    this._point = { ...location };
    this._lastModified = timestamp;
  }
}

/** One turn of the wheel, in units of the scene; `scrollY` grows as the wheel turns away from the user. */
export class WheelScroll {
  constructor(
    private readonly location: Point,
    private readonly scrollY: number,
    private readonly scrollX: number,
  ) {}

  getLocation(): Point {
    return { ...this.location };
  }
  getScrollY(): number {
    return this.scrollY;
  }
  getScrollX(): number {
    return this.scrollX;
  }
}
