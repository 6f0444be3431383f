import { Texture } from '../render/Texture';
import { fonts } from './fontMetrics';

const pictures = new Map<string, Texture>();
let drawnAtRatio = 0;
let drawnWithFonts = 0;

/**
 * The one texture of all labels that look so; it has no image until the first of them draws it. It is kept until the
 * screen or the fonts change, which makes every label draw itself again.
 */
export function getSharedPicture(look: string, pixelRatio: number): Texture {
  if (pixelRatio !== drawnAtRatio || fonts.generation !== drawnWithFonts) {
    for (const texture of pictures.values()) texture.release();
    pictures.clear();
    drawnAtRatio = pixelRatio;
    drawnWithFonts = fonts.generation;
  }
  let texture = pictures.get(look);
  if (!texture) {
    texture = Texture.empty(0, 0);
    pictures.set(look, texture);
  }
  return texture;
}
