import { BezierBy, director, identity, invert, type Node, type Point, transformPoint } from '#engine';
import { clamp } from '../../core/texts';
import { COLLECT_ANIMATION } from '../animationStyles';

export interface FlightPath {
  /** First to the counter's height, then across. */
  jump?: boolean;
  straight?: boolean;
  /** For several that fly at once. */
  randomPath?: boolean;
}

export interface FlightLength extends FlightPath {
  /** The path, when it is known already. */
  points?: readonly Point[];
  targetNode?: Node;
  to?: Node;
  /** Units a second. */
  speed?: number;
}

type Path = [start: Point, control: Point, end: Point];

const SHORTEST_SECONDS = 0.3;
const LONGEST_SECONDS = 1;

/** The flight of something collected to its counter. It lands on the counter wherever that moves meanwhile. */
export class CollectAnimation extends BezierBy {
  /** In the world, like the counter's centre that it follows. */
  readonly endPosition: Point;

  constructor(
    duration: number,
    readonly flyTo: Node,
    readonly options: FlightPath = {},
  ) {
    super(duration);
    this.endPosition = CollectAnimation.getEndPosition(flyTo);
  }

  static getEndPosition(node: Node): Point {
    return centreOf(node, { x: 0, y: 0 });
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    if (this.flyTo.running) centreOf(this.flyTo, this.endPosition);
    const [start, control, end] = CollectAnimation.calc3Points(target, this.endPosition, this.options);
    this._config = [{ x: 0, y: 0 }, subtract(control, start), subtract(end, start)];
  }

  override update(progress: number): void {
    if (this.target && this.flyTo.running) {
      centreOf(this.flyTo, this.endPosition);
      this.aim(this.target);
    }
    super.update(progress);
  }

  /** The end is given from the start, which moves along with whatever else moved the flying node. */
  private aim(target: Node): void {
    const { _config: config, _startPosition: start, _previousPosition: previous } = this;
    const end = toParentSpace(target, this.endPosition, config[2]!);
    end.x -= start.x + target.x - previous.x;
    end.y -= start.y + target.y - previous.y;
  }

  /** A resize ends the flight before the counter has found its new place. */
  override _autoFinalize(): void {
    const { target, flyTo } = this;
    super._autoFinalize();
    if (!target) return;
    const { parent, x, y } = target;
    queueMicrotask(() => {
      if (target.parent !== parent || target.x !== x || target.y !== y) return;
      if (target.running && flyTo.running) {
        target.setPosition(toParentSpace(target, centreOf(flyTo, this.endPosition)));
      }
    });
  }

  /** Start, bend and end of a flight to a point of the world, in the space of the flying node's parent. */
  static calc3Points(node: Node, worldEnd: Point, options: FlightPath = {}): Path {
    const start = node.getPosition();
    const end = toParentSpace(node, worldEnd);
    const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 };
    if (options.jump) return [start, { x: start.x, y: end.y }, end];
    const way = subtract(end, start);
    const length = Math.hypot(way.x, way.y);
    if (options.straight || !length) return [start, middle, end];

    const randomly = options.randomPath ? 0.5 + Math.random() : 1;
    const bow = Math.min(COLLECT_ANIMATION.height, 1.5 * length) * randomly;
    const across = { x: -way.y / length, y: way.x / length };
    const base = options.randomPath ? middle : { x: start.x - 0.33 * way.x, y: start.y - 0.33 * way.y };
    // Towards the middle of the screen, and not over its edge.
    const side = isTowardsCentre(node, middle, across) ? 0 : 1;
    const reach = Math.min(bow, CollectAnimation.calcScaleFactor(middle, across, node, side));
    const sign = side === 0 ? 1 : -1;
    return [start, { x: base.x + sign * reach * across.x, y: base.y + sign * reach * across.y }, end];
  }

  /** How far a flight may bow along the direction before it crosses the left (0) or the right edge of the scene. */
  static calcScaleFactor(middle: Point, across: Point, node: Node, side: 0 | 1): number {
    const scene = director.getRunningScene();
    if (!scene || !across.x) return Infinity;
    const corner = side === 0 ? { x: 0, y: 0 } : { x: scene.width, y: scene.height };
    const edge = toParentSpace(node, scene.convertToWorldSpace(corner));
    return Math.abs(edge.x - middle.x) / Math.abs(across.x);
  }

  /** Seconds. */
  static calcDuration(options: FlightLength): number {
    const { targetNode, to, speed = COLLECT_ANIMATION.speed } = options;
    const points =
      options.points ??
      CollectAnimation.calc3Points(targetNode!, CollectAnimation.getEndPosition(to!), options);
    let length = 0;
    for (let i = 1; i < points.length; i++) {
      length += Math.hypot(points[i]!.x - points[i - 1]!.x, points[i]!.y - points[i - 1]!.y);
    }
    return clamp(length / speed, SHORTEST_SECONDS, LONGEST_SECONDS);
  }
}

function isTowardsCentre(node: Node, middle: Point, across: Point): boolean {
  const scene = director.getRunningScene();
  if (!scene) return true;
  const centre = toParentSpace(node, CollectAnimation.getEndPosition(scene));
  const way = subtract(centre, middle);
  return way.x * across.x + way.y * across.y > 0;
}

function subtract(one: Point, other: Point): Point {
  return { x: one.x - other.x, y: one.y - other.y };
}

/** Centre of the node's content, in the world. */
function centreOf(node: Node, out: Point): Point {
  out.x = node.width / 2;
  out.y = node.height / 2;
  return transformPoint(node.freshWorldTransform(), out, out);
}

const toParent = identity();

function toParentSpace({ parent }: Node, world: Point, out: Point = { x: 0, y: 0 }): Point {
  if (!parent) return Object.assign(out, world);
  return transformPoint(invert(parent.freshWorldTransform(), toParent), world, out);
}
