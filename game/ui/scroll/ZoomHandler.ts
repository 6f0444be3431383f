import { clamp } from '../../core/texts';
import { vandrel } from '../../vandrel';
import type { ScrollView } from './ScrollView';

export interface ZoomOptions {
  minZoom?: number;
  maxZoom?: number;
}

/** Zooms the content of a scroll view by the wheel and by two fingers. */
export class ZoomHandler {
  static readonly ZOOM_DIRECTION_IN = 0;
  static readonly ZOOM_DIRECTION_OUT = 1;

  readonly minZoom: number;
  readonly maxZoom: number;
  /** The screen's scale for which the zoom is meant. */
  resolutionScale = vandrel.resolution.scale;
  _zoomRunning = false;

  constructor(
    readonly target: ScrollView,
    { minZoom = 0.8, maxZoom = 2 }: ZoomOptions = {},
  ) {
    this.minZoom = minZoom;
    this.maxZoom = maxZoom;
    vandrel.pointerManager.create(target, {
      onMouseZoom: (step) => this.onMouseZoom(step),
      onPinchZoom: (step) => this.onPinchZoom(step),
    });
  }

  /** Far out, a full step would be a jump. */
  onMouseZoom(step: number): void {
    const { zoom } = this.target;
    this.onPinchZoom(step * (zoom <= 0.3 ? 0.3 : zoom <= 0.5 ? 0.5 : 1));
  }

  onPinchZoom(step: number): void {
    const { target } = this;
    if (target.touchZoomDisabled) return;
    target.stopScrollAction();
    this.setZoom(target.zoom + step);
  }

  normalizeZoom(zoom: number): number {
    return clamp(zoom, this.minZoom, this.maxZoom);
  }

  /** The same zoom, told for the scale that the screen has now. */
  normalizeResolutionScale(zoom: number, raw?: boolean): number {
    const exact = (zoom * this.resolutionScale) / vandrel.resolution.scale;
    const current = raw ? exact : this.normalizeZoom(exact);
    this.resolutionScale *= zoom / current;
    return current;
  }

  /** A raw one may lie beyond the limits. */
  setZoom(zoom: number, raw?: boolean): void {
    const { target } = this;
    target.zoom = this.normalizeResolutionScale(raw ? zoom : this.normalizeZoom(zoom), raw);
    target.centerNode.setScale((target.zoom * this.resolutionScale) / vandrel.resolution.scale);
    target.calcBorders();
    target.updateVisibility();
    target.scrollHandler.afterContainerScale();
    target.onUpdateZoomListener();
  }
}
