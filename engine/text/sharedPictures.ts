import { Texture } from '../render/Texture';
import type { Rect } from '../scene/geometry';
import { fonts } from './fontMetrics';

/** A part of a texture, in its pixels from the upper left. */
export interface TextPicture extends Rect {
  texture: Texture;
}

/** For each pixel of the screen to a design unit: a page holds about a hundred letters. */
const PAGE_SIDE = 512;
/** What every GPU can hold. */
const LONGEST_PAGE_SIDE = 2048;
/** Keeps smoothing from reading a neighbour. */
const GAP = 2;

/** Takes pictures row by row. */
class Page {
  readonly texture: Texture;
  private x = GAP;
  private y = GAP;
  private rowHeight = 0;

  constructor(private readonly side: number) {
    this.texture = Texture.empty(side, side);
  }

  /** Undefined when there is no room. */
  add(canvas: HTMLCanvasElement): TextPicture | undefined {
    const { texture, side } = this;
    const { width, height } = canvas;
    const opensRow = this.x + width + GAP > side;
    const [x, y] = opensRow ? [GAP, this.y + this.rowHeight + GAP] : [this.x, this.y];
    if (x + width + GAP > side || y + height + GAP > side) return undefined;
    this.x = x + width + GAP;
    this.y = y;
    this.rowHeight = opensRow ? height : Math.max(this.rowHeight, height);
    texture.paste(canvas, x, y);
    return { texture, x, y, width, height };
  }
}

const pictures = new Map<string, TextPicture>();
const pages: Page[] = [];
let drawnAtRatio = 0;
let drawnWithFonts = 0;

/**
 * The one picture of all labels that look so. They lie on a few pages, since binding a texture for each letter was a
 * quarter of a level's frame. They are kept until the screen or the fonts change, which makes every label draw itself
 * again.
 */
export function getSharedPicture(
  look: string,
  pixelRatio: number,
  draw: () => HTMLCanvasElement,
): TextPicture {
  if (pixelRatio !== drawnAtRatio || fonts.generation !== drawnWithFonts) {
    for (const { texture } of pages.splice(0)) texture.release();
    pictures.clear();
    drawnAtRatio = pixelRatio;
    drawnWithFonts = fonts.generation;
  }
  let picture = pictures.get(look);
  if (!picture) {
    const canvas = draw();
    picture = pages[pages.length - 1]?.add(canvas) ?? openPage(canvas, pixelRatio);
    pictures.set(look, picture);
  }
  return picture;
}

function openPage(first: HTMLCanvasElement, pixelRatio: number): TextPicture {
  const usual = Math.min(LONGEST_PAGE_SIDE, Math.ceil(PAGE_SIDE * pixelRatio));
  const page = new Page(Math.max(usual, first.width + 2 * GAP, first.height + 2 * GAP));
  pages.push(page);
  return page.add(first)!;
}
