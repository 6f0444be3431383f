import type { Point } from '#engine';
import { vandrel } from '../../vandrel';

/** The canvas as events see it: CSS pixels. */
export interface ViewportConfig {
  /** CSS pixels for a unit of the scene. */
  scaleX: number;
  scaleY: number;
  viewportX: number;
  viewportY: number;
  viewportWidth: number;
  viewportHeight: number;
  isRotated: boolean;
}

export function getViewportConfig(): ViewportConfig {
  const { scale, devicePixelRatio: ratio, viewportRect, isRotated } = vandrel.resolution;
  return {
    scaleX: scale / ratio,
    scaleY: scale / ratio,
    viewportX: viewportRect.x / ratio,
    viewportY: viewportRect.y / ratio,
    viewportWidth: viewportRect.width / ratio,
    viewportHeight: viewportRect.height / ratio,
    isRotated,
  };
}

/** From the page to the scene, whose y goes up. */
export function toSceneLocation(
  clientX: number,
  clientY: number,
  canvas: { left: number; top: number },
  config: ViewportConfig,
): Point {
  const x = clientX - canvas.left - config.viewportX;
  const y = clientY - canvas.top - config.viewportY;
  if (config.isRotated) {
    return {
      x: (config.viewportWidth - y) / config.scaleX,
      y: (config.viewportHeight - x) / config.scaleY,
    };
  }
  return { x: x / config.scaleX, y: (config.viewportHeight - y) / config.scaleY };
}
