import { hooks } from '../hooks';
import { renderState } from '../render/graphics';
import type { Texture } from '../render/Texture';
import type { Point, Rect, Size } from '../scene/geometry';
import type { Node } from '../scene/Node';

/** One picture on a texture. */
export interface SpriteFrame {
  texture: Texture;
  /** Its place in the texture, in design units; width and height are those of the upright picture. */
  rect: Rect;
  /** Stored a quarter turn counter-clockwise. */
  rotated: boolean;
  /** From the centre of the untrimmed picture to that of the trimmed one, y up. */
  offset: Point;
  /** Before trimming; 0 x 0 when nothing was trimmed. */
  originalSize: Size;
  bundleName?: string;
}

/** A handle that a bundle gives for a picture; it is resolved for the node that shows it. */
export interface FrameHandle {
  readonly bundleName?: string;
  getSpriteFrame(node?: Node): SpriteFrame | undefined;
}

export type FrameSource = FrameHandle | SpriteFrame;

/** Pictures come from bundles alone: whoever still asks for one by its name is told so. */
export const spriteFrameCache = {
  getSpriteFrame(name: string): undefined {
    const error = new Error(`spriteFrameCache use - ${name}`);
    if (hooks.debugMode()) throw error;
    hooks.reportError(error);
  },
};

export function isHandle(frame: FrameSource): frame is FrameHandle {
  return 'getSpriteFrame' in frame;
}

export function wholeTexture(texture: Texture, rect?: Rect): SpriteFrame {
  const width = texture.pixelWidth / texture.density;
  const height = texture.pixelHeight / texture.density;
  return {
    texture,
    rect: rect ?? { x: 0, y: 0, width, height },
    rotated: false,
    offset: { x: 0, y: 0 },
    originalSize: { width: 0, height: 0 },
    bundleName: texture.bundleName,
  };
}

export function originalSizeOf({ rect, originalSize }: SpriteFrame): Size {
  return originalSize.width > 0 && originalSize.height > 0 ? originalSize : rect;
}

/** Writes u and v for a point of the upright picture, in design units from its upper left corner. */
export function writeUv(out: Float32Array, at: number, frame: SpriteFrame, x: number, y: number): void {
  const { texture, rect, rotated } = frame;
  if (renderState.fixTexelArtifacts) {
    // Half a texel in from the edges nothing of the neighbours on the atlas can be read.
    x = 0.5 + (x * (rect.width - 1)) / rect.width;
    y = 0.5 + (y * (rect.height - 1)) / rect.height;
  }
  const { density, pixelWidth, pixelHeight } = texture;
  out[at] = ((rect.x + (rotated ? y : x)) * density) / pixelWidth;
  out[at + 1] = ((rect.y + (rotated ? rect.width - x : y)) * density) / pixelHeight;
}
