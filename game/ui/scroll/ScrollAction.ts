import { ActionInterval, Node, type Point } from '#engine';
import type { ScrollTarget, ScrollView } from './ScrollView';

export interface ScrollActionOptions {
  /** Seconds. */
  duration?: number;
  /** Lands on the first step. */
  silent?: boolean;
  /** The target is a container position and is taken as it is. */
  targetPoint?: boolean;
  padding?: Partial<Point>;
  /** Only as far as needed to bring a node into this part of the view: shares of its half width and half height. */
  visibleBox?: { left?: number; right?: number; top?: number; bottom?: number };
  zoom?: number;
}

/** Scrolls the view that runs it. The place is fixed at the start: a node that moves meanwhile is not followed. */
export class ScrollAction extends ActionInterval {
  static SCROLL_TO_DURATION = 1;

  _params: ScrollActionOptions;
  _targetNode?: ScrollTarget | null;
  _startPosition?: Point;
  _targetPosition?: Point;

  constructor(target?: ScrollTarget | null, params: ScrollActionOptions = {}) {
    super(params.silent ? 0 : (params.duration ?? ScrollAction.SCROLL_TO_DURATION));
    this._params = params;
    this._targetNode = target;
  }

  override startWithTarget(node: Node): void {
    super.startWithTarget(node);
    const view = node as ScrollView;
    const target = this._targetNode;
    this._startPosition = view.getContainerPosition();
    if (target instanceof Node && !target.running) return;
    view.stopAutoScroll();
    view.setScrollAction(this);
    this._targetPosition = this.findPlace(view);
  }

  override update(progress: number): void {
    const view = this.target as ScrollView | null;
    const start = this._startPosition;
    const end = this._targetPosition;
    if (!view || !start || !end) return;
    const eased = this._computeEaseTime(progress);
    view.scrollToPoint({
      x: start.x + (end.x - start.x) * eased,
      y: start.y + (end.y - start.y) * eased,
    });
  }

  /** How far the container has to move until the node lies in the central box; never beyond the borders. */
  calcNodeDelta(view: ScrollView, node: Node, params: ScrollActionOptions): Point {
    const { zoomHandler } = view;
    const formerZoom = view.zoom;
    const zoomed = Boolean(zoomHandler && params.zoom);
    if (zoomed) zoomHandler!.setZoom(params.zoom!, true);
    const delta = this.measureNodeDelta(view, node, params);
    if (zoomed) zoomHandler!.setZoom(formerZoom, true);
    return delta;
  }

  private findPlace(view: ScrollView): Point {
    const target = this._targetNode;
    const { padding, targetPoint, visibleBox } = this._params;
    if (target === undefined || target === null) return this._startPosition!;
    if (typeof target !== 'number') {
      // A node on its way out of the scene has no place any more.
      if (target instanceof Node && target.stopListeners) return this._startPosition!;
      if (targetPoint) return target as Point;
      if (visibleBox) {
        const { x, y } = this.calcNodeDelta(view, target as Node, this._params);
        return { x: this._startPosition!.x + x, y: this._startPosition!.y + y };
      }
    }
    return view.normalizePoint(view.outOfBoundariesVector(target, padding));
  }

  private measureNodeDelta(view: ScrollView, node: Node, params: ScrollActionOptions): Point {
    const { left = 1, right = 1, top = 1, bottom = 1 } = params.visibleBox ?? {};
    const { x, y, width, height } = node.getBoundingBox();
    const toCentre = (corner: Point): Point =>
      view.centerNode.convertToNodeSpace(node.parent ? node.parent.convertToWorldSpace(corner) : corner);
    const low = toCentre({ x, y });
    const high = toCentre({ x: x + width, y: y + height });
    const halfWidth = view.width / (2 * view.centerNode.scale);
    const halfHeight = view.height / (2 * view.centerNode.scale);
    const delta = {
      x: outside(low.x, high.x, -halfWidth * left, halfWidth * right),
      y: outside(low.y, high.y, -halfHeight * bottom, halfHeight * top),
    };
    const back = view.scrollHandler.getHowMuchOutOfBoundary(delta);
    return { x: delta.x + back.x, y: delta.y + back.y };
  }
}

/** The upper end wins when the node is bigger than the box. */
function outside(low: number, high: number, from: number, to: number): number {
  if (high > to) return high - to;
  return low < from ? low - from : 0;
}
