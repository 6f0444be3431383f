import type { Rect, Size } from '#engine';
import type { Padding } from '../core/geometry';
import { WideMode } from './WideMode';

export interface SceneLimits {
  SCENE_HEIGHT: number;
  SCENE_MIN_WIDTH: number;
  SCENE_MAX_WIDTH: number;
  SCENE_CONTENT_MAX_WIDTH?: number;
}

export interface ScreenGeometry {
  /** The drawn area before rounding, by which the canvas is placed. */
  drawn: Size;
  bgSize: Size;
  sceneRect: Rect;
}

/** Centred things stay sharp when their parent has an even size. */
function even(value: number): number {
  return 2 * Math.round(value / 2);
}

/**
 * Fits the scene into the part of `container` that lies within the `safe` padding (both in CSS pixels): that part is
 * `SCENE_HEIGHT` units high, and the background reaches over the rest. With `isExact` no width is too small or large.
 */
export function fitScene(
  container: Size,
  safe: Padding,
  limits: SceneLimits,
  isExact: boolean,
): ScreenGeometry {
  const aspect = container.width / container.height;
  const vertical = container.height / (container.height - safe.bottom - safe.top);
  const horizontal = container.width / (container.width - safe.left - safe.right);
  let height = limits.SCENE_HEIGHT * vertical;
  let width = height * aspect;
  if (!isExact && width < limits.SCENE_MIN_WIDTH) {
    width = limits.SCENE_MIN_WIDTH;
    height = width / aspect;
  }
  if (!isExact && width > limits.SCENE_MAX_WIDTH) width = limits.SCENE_MAX_WIDTH;

  const bgSize = { width: even(width), height: even(height) };
  const sceneRect = {
    x: even((bgSize.width / container.width) * safe.left),
    y: even((bgSize.height / container.height) * safe.bottom),
    width: even(bgSize.width / horizontal),
    height: even(bgSize.height / vertical),
  };
  const limit = limits.SCENE_CONTENT_MAX_WIDTH && even(limits.SCENE_CONTENT_MAX_WIDTH * vertical);
  if (limit && !isExact && sceneRect.width > limit) {
    sceneRect.x += even((sceneRect.width - limit) / 2);
    sceneRect.width = limit;
  }
  return { drawn: { width, height }, bgSize, sceneRect };
}

export function modeForWidth(
  width: number,
  limits: { SQUARE_MODE_WIDTH: number; HORIZONTAL_MODE_WIDTH: number },
): WideMode {
  if (width > limits.HORIZONTAL_MODE_WIDTH) return WideMode.HORIZONTAL;
  return width > limits.SQUARE_MODE_WIDTH ? WideMode.SQUARE : WideMode.VERTICAL;
}

/** In CSS pixels. */
export interface CanvasPlace extends Rect {
  /** On each side of a canvas that is narrower than its container. */
  margin: number;
}

export function placeCanvas(drawn: Size, container: Rect, padding: Padding, isRotated: boolean): CanvasPlace {
  const width = (drawn.width * container.height) / drawn.height;
  return {
    x: Math.round(padding.left),
    // A container that is turned about its top left corner stands above that corner.
    y: Math.round(padding.top) + (isRotated ? container.width : 0),
    width,
    height: container.height,
    margin: (container.width - width) / 2,
  };
}
