/*
 * Moves a view's zoom, and its content when a focus is given, from where they stand at the start
 * to their goals. startWithTarget() fixes both ends once, and update() blends between them with
 * one eased share, so scroll and zoom arrive together. The handler's _zoomRunning is raised on
 * each update and lowered by stop().
 */
import { ActionInterval, type Node, type Point } from '#engine';
import type { ScrollTarget, ScrollView } from './ScrollView';
import { ZoomHandler } from './ZoomHandler';

export interface ZoomParams {
  zoom: number;
  maxZoom?: number;
  /** `ZOOM_DIRECTION_IN` never zooms out, and the reverse. */
  direction?: number;
  /** Comes to the middle meanwhile. */
  zoomFocus?: ScrollTarget;
  focusCenterOffset?: Partial<Point>;
}

/** Zooms a scroll view over time, also beyond the limits that hold for the player. */
export class ZoomAction extends ActionInterval {
  private from = 1;
  private to = 1;
  private focus?: { from: Point; to: Point };

  constructor(
    duration: number,
    private readonly params: ZoomParams,
  ) {
    super(duration);
  }

  getZoomHandler(): ZoomHandler | undefined {
    return (this.target as ScrollView | null)?.zoomHandler;
  }

  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    const view = target as ScrollView;
    const { zoom, maxZoom = zoom, direction, zoomFocus, focusCenterOffset } = this.params;
    this.from = view.zoom;
    this.to = Math.min(zoom, maxZoom);
    // The direction wins over the wanted zoom: from 1 to 0.5 with ZOOM_DIRECTION_IN gives a goal
    // of 1, so the zoom stays and only the focus moves.
    if (direction === ZoomHandler.ZOOM_DIRECTION_IN) this.to = Math.max(this.to, this.from);
    if (direction === ZoomHandler.ZOOM_DIRECTION_OUT) this.to = Math.min(this.to, this.from);
    if (zoomFocus === undefined) return;
    this.focus = {
      from: view.getContainerPosition(),
      to: view.outOfBoundariesVector(zoomFocus, focusCenterOffset),
    };
  }

  override update(progress: number): void {
    const handler = this.getZoomHandler();
    if (!handler) return;
    const { target: view } = handler;
    const eased = this._computeEaseTime(progress);
    const between = (from: number, to: number) => from + (to - from) * eased;
    if (this.focus) {
      const { from, to } = this.focus;
      view.scrollToPoint(view.normalizePoint({ x: between(from.x, to.x), y: between(from.y, to.y) }));
    }
    // Raw, because the handler would otherwise clamp the value to its minZoom and maxZoom.
    handler.setZoom(between(this.from, this.to), true);
    handler._zoomRunning = true;
  }

  override stop(): void {
    const handler = this.getZoomHandler();
    // Lowered before the listener is told, so that a listener reading the flag finds the zoom
    // finished. The handler is reached through the target, hence the lookup ahead of super.stop().
    if (handler) handler._zoomRunning = false;
    handler?.target.onUpdateZoomListener();
    super.stop();
  }
}
