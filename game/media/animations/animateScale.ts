import { type Action, type Point, ScaleTo, Sequence } from '#engine';

export interface ScaleOptions {
  scale: number | Point;
  /** Seconds. */
  duration: number;
  /** By which factor it goes too far before it settles. */
  overScaling?: number;
}

export function animateScale({ scale, duration, overScaling }: ScaleOptions): Action {
  const { x, y } = typeof scale === 'number' ? { x: scale, y: scale } : scale;
  if (!overScaling) return new ScaleTo(duration, x, y);
  return new Sequence(
    new ScaleTo(0.8 * duration, x * overScaling, y * overScaling),
    new ScaleTo(0.2 * duration, x, y),
  );
}
