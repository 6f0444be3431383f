import { director, type SpriteFrame, Texture } from '#engine';

/** A canvas cannot draw a turned piece of a page upright, so there such a frame gets a picture of its own. */
export function uprightCopy(frame: SpriteFrame): SpriteFrame {
  if (!frame.rotated || director.renderer?.isWebGL !== false) return frame;
  const { x, y, width, height } = frame.rect;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  context.translate(width, 0);
  context.rotate(Math.PI / 2);
  context.drawImage(frame.texture.image as CanvasImageSource, x, y, height, width, 0, 0, height, width);
  const texture = Texture.fromImage(canvas);
  return { ...frame, texture, rotated: false, rect: { x: 0, y: 0, width, height } };
}
