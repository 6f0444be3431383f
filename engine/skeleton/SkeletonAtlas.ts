import type { Texture } from '../render/Texture';

/** A picture on a page. Lengths are pixels, `x` and `y` from the page's upper left corner. */
export interface AtlasRegion {
  name: string;
  texture: Texture;
  page: { width: number; height: number };
  /** Stored a quarter turn counter-clockwise. */
  rotate: boolean;
  x: number;
  y: number;
  /** Size of the upright picture, trimmed. */
  width: number;
  height: number;
  originalWidth: number;
  originalHeight: number;
  /** What was trimmed at the left and at the bottom. */
  offsetX: number;
  offsetY: number;
}

/** Where a skeleton finds its pictures. */
export interface SkeletonAtlas {
  findRegion(name: string): AtlasRegion | null | undefined;
}

/** Writes u and v for a point of the untrimmed picture, given as shares from its upper left corner. */
export function writeRegionUv(
  out: Float32Array,
  at: number,
  region: AtlasRegion,
  u: number,
  v: number,
): void {
  const { page, rotate, width, height, originalWidth, originalHeight } = region;
  const x = u * originalWidth - region.offsetX;
  const y = v * originalHeight - (originalHeight - region.offsetY - height);
  out[at] = (region.x + (rotate ? y : x)) / page.width;
  out[at + 1] = (region.y + (rotate ? width - x : y)) / page.height;
}
