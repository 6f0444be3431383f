import { director, type Size, type Texture } from '#engine';

/** Pictures have more pixels than design units, to be sharp on phones; this tells a texture its size in units. */
export function fitToUnits(texture: Texture, { width, height }: Size): void {
  const density = texture.pixelWidth / width;
  if (density === 1) return;
  if (director.renderer?.isWebGL === false) shrink(texture, width, height);
  else texture.density = density;
}

/** A canvas copies parts of a picture pixel by pixel. */
function shrink(texture: Texture, width: number, height: number): void {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  canvas.getContext('2d')!.drawImage(texture.image as CanvasImageSource, 0, 0, width, height);
  texture.setImage(canvas);
}
