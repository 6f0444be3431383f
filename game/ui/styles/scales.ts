import type { Node, Point } from '#engine';
import { styles } from './styles';

const LARGEST = 1.03;

/** How much a touched thing grows or shrinks: big ones by the same few units as small ones. */
export function MaxInteractiveScale({ width, height }: Node): number {
  const { interactiveScale } = styles.UI.Button as { interactiveScale: number };
  return Math.min(LARGEST, 1 + interactiveScale / Math.max(width, height));
}

/** The scale of a node at rest. */
export function BaseScale({ baseScale, baseScaleX, baseScaleY }: Node): Point {
  return { x: baseScaleX || baseScale || 1, y: baseScaleY || baseScale || 1 };
}
