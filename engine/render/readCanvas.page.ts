import { director, requestDraw } from '../index';

/** Draws a frame and copies it in the same turn, since the browser then takes the picture away. */
export function copyCanvas(): ImageData {
  requestDraw();
  director.drawScene();
  const canvas = document.getElementById('GameCanvas') as HTMLCanvasElement;
  const { width, height } = canvas;
  const context = new OffscreenCanvas(width, height).getContext('2d')!;
  context.drawImage(canvas, 0, 0);
  return context.getImageData(0, 0, width, height);
}

/** Red, green and blue at points from the lower left corner. */
export function readPixels(points: [x: number, y: number][]): number[][] {
  const { data, width, height } = copyCanvas();
  return points.map(([x, y]) => {
    const at = ((height - 1 - y) * width + x) * 4;
    return [...data.subarray(at, at + 3)];
  });
}
