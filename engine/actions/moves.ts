import type { Point } from '../scene/geometry';
import type { Node } from '../scene/Node';
import { ActionInterval } from './ActionInterval';
import { ActionManager } from './ActionManager';

/**
 * An action that moves its node along a path that is given relative to the start. Position actions stack:
 * whatever else moved the node since the last step (another action, a layout, a new parent) is kept, by
 * carrying it into the start position.
 */
abstract class PathAction extends ActionInterval {
  _startPosition: Point = { x: 0, y: 0 };
  _previousPosition: Point = { x: 0, y: 0 };

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._startPosition.x = this._previousPosition.x = target.x;
    this._startPosition.y = this._previousPosition.y = target.y;
  }

  protected place(dx: number, dy: number): void {
    const { target, _startPosition: start, _previousPosition: previous } = this;
    if (!target) return;
    if (ActionManager.ENABLE_STACKABLE_ACTIONS) {
      start.x += target.x - previous.x;
      start.y += target.y - previous.y;
    }
    target.setPosition(start.x + dx, start.y + dy);
    previous.x = target.x;
    previous.y = target.y;
  }
}

export class MoveBy extends PathAction {
  _positionDelta: Point = { x: 0, y: 0 };

  constructor(duration?: number, delta?: Point | number, dy = 0) {
    super(duration);
    if (delta !== undefined) setPoint(this._positionDelta, delta, dy);
  }

  override update(progress: number): void {
    const eased = this._computeEaseTime(progress);
    this.place(this._positionDelta.x * eased, this._positionDelta.y * eased);
  }
}

export class MoveTo extends MoveBy {
  _endPosition: Point = { x: 0, y: 0 };

  constructor(duration?: number, position?: Point | number, y = 0) {
    super(duration);
    if (position !== undefined) setPoint(this._endPosition, position, y);
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._positionDelta.x = this._endPosition.x - target.x;
    this._positionDelta.y = this._endPosition.y - target.y;
  }
}

/** Moves in a row of equal parabolic jumps. */
export class JumpBy extends PathAction {
  _delta: Point = { x: 0, y: 0 };
  _height = 0;
  _jumps = 1;

  constructor(duration?: number, delta?: Point, height = 0, jumps = 1) {
    super(duration);
    if (!delta) return;
    setPoint(this._delta, delta);
    this._height = height;
    this._jumps = jumps;
  }

  override update(progress: number): void {
    const eased = this._computeEaseTime(progress);
    const jump = (eased * this._jumps) % 1;
    this.place(this._delta.x * eased, this._delta.y * eased + this._height * 4 * jump * (1 - jump));
  }
}

export class JumpTo extends JumpBy {
  _endPosition: Point = { x: 0, y: 0 };

  constructor(duration?: number, position?: Point, height = 0, jumps = 1) {
    super(duration);
    if (!position) return;
    setPoint(this._endPosition, position);
    this._height = height;
    this._jumps = jumps;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._delta.x = this._endPosition.x - target.x;
    this._delta.y = this._endPosition.y - target.y;
  }
}

/** Moves along a cubic curve: first control point, second control point and end, relative to the start. */
export class BezierBy extends PathAction {
  _config: Point[];

  constructor(duration?: number, config: Point[] = []) {
    super(duration);
    this._config = config;
  }

  override update(progress: number): void {
    const [first, second, end] = this._config;
    if (!first || !second || !end) return;
    const t = this._computeEaseTime(progress);
    const rest = 1 - t;
    const a = 3 * rest * rest * t;
    const b = 3 * rest * t * t;
    const c = t * t * t;
    this.place(a * first.x + b * second.x + c * end.x, a * first.y + b * second.y + c * end.y);
  }
}

/** The same with the three points in the parent's space. */
export class BezierTo extends BezierBy {
  _toConfig: Point[];

  constructor(duration?: number, config: Point[] = []) {
    super(duration);
    this._toConfig = config;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    this._config = this._toConfig.map(({ x, y }) => ({ x: x - target.x, y: y - target.y }));
  }
}

function setPoint(out: Point, x: Point | number, y = 0): void {
  out.x = typeof x === 'number' ? x : x.x;
  out.y = typeof x === 'number' ? y : x.y;
}
