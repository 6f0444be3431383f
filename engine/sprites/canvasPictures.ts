/*
 * Prepares a 2D canvas context for drawing nodes and supplies pictures in grey or in a colour.
 * Transform and blending are written straight into the context and stay there until they are set
 * anew. A picture comes back together with the point where its part begins, because it is either
 * the texture's own image or a copy cut to size.
 */
import { BlendFactor, renderState } from '../render/graphics';
import type { BlendFunc } from '../render/RenderCommand';
import type { Texture } from '../render/Texture';
import type { Color, Matrix, Rect } from '../scene/geometry';

/** The canvas counts y downwards: in its space a node's content lies between -height and 0. */
export function setCanvasTransform(
  context: CanvasRenderingContext2D,
  m: Readonly<Matrix>,
  scaleX: number,
  scaleY: number,
): void {
  const { height } = context.canvas;
  // A node's point (x, y up) is drawn at (x, -y), so m.b and m.c change sign while m.d, turned
  // twice, keeps its own. With no scaling and ty 0 on a canvas 1000 high, local y -200 lands at
  // 800.
  context.setTransform(
    scaleX * m.a,
    -scaleY * m.b,
    -scaleX * m.c,
    scaleY * m.d,
    scaleX * m.tx,
    height - scaleY * m.ty,
  );
}

export function setCanvasBlending(
  context: CanvasRenderingContext2D,
  blend: BlendFunc,
  opacity: number,
): void {
  const { ONE, ONE_MINUS_SRC_COLOR, DST_COLOR } = BlendFactor;
  let operation: GlobalCompositeOperation = 'source-over';
  // The first match wins: a dst of ONE gives 'lighter' even when src is DST_COLOR.
  if (blend.dst === ONE) operation = 'lighter';
  else if (blend.dst === ONE_MINUS_SRC_COLOR) operation = 'screen';
  else if (blend.src === DST_COLOR && renderState.isMultiplyAllowed) operation = 'multiply';
  context.globalCompositeOperation = operation;
  context.globalAlpha = opacity / 255;
}

export interface CanvasPicture {
  image: CanvasImageSource;
  /** Where the asked part of the texture begins in the image. */
  x: number;
  y: number;
}

/** A part of a texture, in grey or in a colour if need be; the last copy made is kept. */
export class CanvasPictures {
  private key = '';
  private texture: Texture | null = null;
  private copy: CanvasPicture | null = null;

  get(texture: Texture, rect: Readonly<Rect>, color: Readonly<Color>, gray: boolean): CanvasPicture {
    const isWhite = color.r === 255 && color.g === 255 && color.b === 255;
    const image = texture.image as CanvasImageSource;
    if (isWhite && !gray) return { image, x: rect.x, y: rect.y };
    const tint = `rgb(${color.r | 0},${color.g | 0},${color.b | 0})`;
    // The version is part of the key so that a changed one forces a new copy; the key doesn't tell
    // textures apart, so the texture is compared as well.
    const key = `${texture.version} ${rect.x} ${rect.y} ${rect.width} ${rect.height} ${tint} ${gray}`;
    if (this.copy && this.key === key && this.texture === texture) return this.copy;
    this.key = key;
    this.texture = texture;
    this.copy = { image: copyOf(image, rect, isWhite ? undefined : tint, gray), x: 0, y: 0 };
    return this.copy;
  }
}

function copyOf(
  image: CanvasImageSource,
  { x, y, width, height }: Readonly<Rect>,
  tint: string | undefined,
  gray: boolean,
): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  // drawImage throws for a canvas without width or height, hence at least 1; rounding up keeps the
  // last partial pixel, 10.2 giving 11.
  canvas.width = Math.max(1, Math.ceil(width));
  canvas.height = Math.max(1, Math.ceil(height));
  const context = canvas.getContext('2d')!;
  const draw = (operation: GlobalCompositeOperation) => {
    context.globalCompositeOperation = operation;
    context.drawImage(image, x, y, width, height, 0, 0, width, height);
  };
  const fill = (operation: GlobalCompositeOperation, style: string) => {
    context.globalCompositeOperation = operation;
    context.fillStyle = style;
    context.fillRect(0, 0, canvas.width, canvas.height);
  };
  draw('copy');
  // Black has no saturation, so the colours go and the brightness stays.
  if (gray) fill('saturation', '#000');
  if (tint) fill('multiply', tint);
  // Filling has painted the transparent parts too.
  draw('destination-in');
  return canvas;
}
