import type { Size } from '#engine';
import type { Padding } from '../core/geometry';

const ID = 'safeAreaInsets';

/** Outlines the scene over the canvas; without a padding the outline goes. */
export function showSafeArea(container: HTMLElement, safe: Padding | undefined, bgSize: Size): void {
  document.getElementById(ID)?.remove();
  if (!safe) return;
  const outline = document.createElement('div');
  outline.id = ID;
  const percent = (part: number, whole: number) => `${(100 * part) / whole}%`;
  Object.assign(outline.style, {
    position: 'absolute',
    boxSizing: 'border-box',
    border: '2px solid rgb(130, 0, 130)',
    pointerEvents: 'none',
    top: percent(safe.top, bgSize.height),
    right: percent(safe.right, bgSize.width),
    bottom: percent(safe.bottom, bgSize.height),
    left: percent(safe.left, bgSize.width),
  });
  container.appendChild(outline);
}
