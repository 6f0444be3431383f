import { getCanvas } from '../core/page';
import type { CanvasPlace } from './screenGeometry';

const ID = 'GameContainer';

/** The element around the canvas, which is placed and turned as a whole. */
export function getGameContainer(): HTMLElement {
  const canvas = getCanvas();
  const parent = canvas.parentElement!;
  if (parent.id === ID) return parent;
  const container = document.createElement('div');
  container.id = ID;
  container.style.display = 'none';
  parent.insertBefore(container, canvas);
  container.appendChild(canvas);
  return container;
}

export function placeGameCanvas({ x, y, width, height, margin }: CanvasPlace, pixelRatio: number): void {
  const canvas = getCanvas();
  const size = { width: `${width}px`, height: `${height}px` };
  Object.assign(canvas.style, size);
  Object.assign(getGameContainer().style, size, {
    left: `${x}px`,
    top: `${y}px`,
    padding: `0 ${margin}px`,
  });
  const pixelWidth = Math.round(width * pixelRatio);
  const pixelHeight = Math.round(height * pixelRatio);
  // Even the same size would empty the canvas.
  if (canvas.width !== pixelWidth) canvas.width = pixelWidth;
  if (canvas.height !== pixelHeight) canvas.height = pixelHeight;
}

/** Takes the place of the page's loading picture. */
export function showGameCanvas(): void {
  const canvas = getCanvas();
  getGameContainer().style.display = 'block';
  // The page keeps the canvas far to the left until now.
  Object.assign(canvas.style, { display: 'block', left: '', top: '', outline: 'none' });
  document.getElementById('loading')?.remove();
  canvas.tabIndex = -1;
  canvas.focus();
}
