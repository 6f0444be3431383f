import { ActionInterval, BezierTo, type Node, type Point } from '#engine';

const FULL_TURN = 2 * Math.PI;

/** A leap over the given height to `offset` from the start. */
export class JumpAnimation extends BezierTo {
  constructor(duration: number, start: Point, offset: Point, height: number) {
    const top = { x: start.x + offset.x / 2, y: start.y + offset.y / 2 + height };
    super(duration, [start, top, { x: start.x + offset.x, y: start.y + offset.y }]);
  }
}

/** Round a centre to an angle, in radians counter-clockwise from the right. */
export class MoveInArc extends ActionInterval {
  _startPosition: Point = { x: 0, y: 0 };
  _startAngle = 0;
  _radius = 0;

  constructor(
    duration: number,
    readonly _center: Point,
    readonly _toAngle: number,
  ) {
    super(duration);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._startPosition = target.getPosition();
    const x = target.x - this._center.x;
    const y = target.y - this._center.y;
    this._startAngle = Math.atan2(y, x);
    this._radius = Math.hypot(x, y);
  }

  override update(progress: number): void {
    const { _center: center, _startAngle: start, _radius: radius } = this;
    const angle = start + (this._toAngle - start) * this._computeEaseTime(progress);
    this.target?.setPosition(center.x + radius * Math.cos(angle), center.y + radius * Math.sin(angle));
  }
}

/** Round a centre until the node stands in the direction of the point, after half a turn at least. */
export class MoveInCircle extends MoveInArc {
  constructor(duration: number, center: Point, point: Point) {
    const angle = Math.atan2(point.y - center.y, point.x - center.x);
    super(duration, center, angle + (angle > 0 ? FULL_TURN : 2 * FULL_TURN));
  }
}

/** Along a curve with one bend: its control point and its end, in the parent's space. */
export class QuadraticBezierTo extends BezierTo {
  constructor(
    duration?: number,
    readonly points: readonly Point[] = [],
  ) {
    super(duration);
  }

  override startWithTarget(target: Node): void {
    const [control, end] = this.points;
    // The same curve, written as one with two bends.
    const near = (point: Point): Point => ({
      x: point.x + (2 / 3) * (control!.x - point.x),
      y: point.y + (2 / 3) * (control!.y - point.y),
    });
    if (control && end) this._toConfig = [near(target), near(end), end];
    super.startWithTarget(target);
  }
}
