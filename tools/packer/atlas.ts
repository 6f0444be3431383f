import sharp from 'sharp';
import type { Products } from './Products';
import { hashOf } from './Products';
import { DENSITY, type Picture, type Pixels, renderPicture, sizeOf } from './pictures';
import { packBoxes } from './rectangles';

/** Phones of the last ten years take textures up to this size. */
const PAGE_LIMIT = 4096;
/** Places are even, so that they fall on whole pixels. */
const GRID = 2;
/**
 * Every picture is drawn this many units beyond its edge with the colours of that edge: a scaled sprite reads half a
 * pixel outside its rectangle and would otherwise show its neighbour or a faint seam.
 */
const BLEED = 2;

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface Atlas {
  /** In pixels. */
  width: number;
  height: number;
  density: number;
  /** Where each picture lies, in design units, by its key. */
  places: Record<string, Rectangle>;
  /** The page's file name. */
  page: string;
}

const toPixels = (units: number) => Math.ceil(units * DENSITY);
const toGrid = (units: number) => Math.ceil(units / GRID) * GRID;

/** Copies the pixels to their place, edges repeated outwards. */
function draw(
  page: Buffer,
  pageWidth: number,
  { width, height, data }: Pixels,
  left: number,
  top: number,
): void {
  const bleed = BLEED * DENSITY;
  for (let y = -bleed; y < height + bleed; y++) {
    const row = Math.min(Math.max(y, 0), height - 1) * width * 4;
    const start = ((top + y) * pageWidth + left) * 4;
    data.copy(page, start, row, row + width * 4);
    for (let x = 1; x <= bleed; x++) {
      data.copy(page, start - x * 4, row, row + 4);
      data.copy(page, start + (width + x - 1) * 4, row + (width - 1) * 4, row + width * 4);
    }
  }
}

async function compose(
  pictures: readonly Picture[],
  quality: number,
): Promise<[Omit<Atlas, 'page'>, Buffer]> {
  const sizes = await Promise.all(pictures.map(sizeOf));
  // One unit more on each side for pictures of odd size, whose last pixel is half theirs.
  const boxes = sizes.map(({ width, height }) => ({
    x: 0,
    y: 0,
    width: toGrid(width + 2 * BLEED + 1),
    height: toGrid(height + 2 * BLEED + 1),
  }));
  const packed = packBoxes(boxes, PAGE_LIMIT / DENSITY);
  if (!packed) {
    const biggest = pictures
      .map(({ file }, i) => ({ file, area: sizes[i]!.width * sizes[i]!.height }))
      .sort((a, b) => b.area - a.area)
      .slice(0, 3);
    throw new Error(
      `its pictures don't fit onto one page of ${PAGE_LIMIT} x ${PAGE_LIMIT}. Move backgrounds and other big ` +
        `ones to files/, or into a bundle of their own: ${biggest.map(({ file }) => file).join(', ')}`,
    );
  }
  const width = toGrid(packed.width) * DENSITY;
  const height = toGrid(packed.height) * DENSITY;
  const page = Buffer.alloc(width * height * 4);
  const places: Record<string, Rectangle> = {};
  await Promise.all(
    pictures.map(async (picture, i) => {
      const size = sizes[i]!;
      const pixels = await renderPicture(picture, toPixels(size.width), toPixels(size.height));
      const x = boxes[i]!.x + BLEED;
      const y = boxes[i]!.y + BLEED;
      draw(page, width, pixels, x * DENSITY, y * DENSITY);
      places[picture.key] = { x, y, ...size };
    }),
  );
  const bytes = await sharp(page, { raw: { width, height, channels: 4 } })
    .webp({ quality, alphaQuality: 90, smartSubsample: true, effort: 4 })
    .toBuffer();
  return [{ width, height, density: DENSITY, places }, bytes];
}

/** Puts the pictures onto one page. Several names may stand for one drawing, which is there once. */
export async function packAtlas(
  pictures: readonly Picture[],
  quality: number,
  folder: string,
  version: string,
  products: Products,
): Promise<Atlas> {
  const drawings = new Map(pictures.map((picture) => [hashOf(picture.source), picture]));
  const drawn = [...drawings.values()];
  const key = hashOf(version, String(quality), ...drawn.flatMap(({ key, source }) => [key, source]));
  let fresh: Buffer | undefined;
  const placesText = await products.remember(`${key}.json`, async () => {
    const [places, bytes] = await compose(drawn, quality);
    fresh = bytes;
    return Buffer.from(JSON.stringify(places));
  });
  const bytes = await products.remember(
    `${key}.webp`,
    async () => fresh ?? (await compose(drawn, quality))[1],
  );
  const { places, ...page } = JSON.parse(placesText.toString()) as Omit<Atlas, 'page'>;
  const placeOf = ({ key, source }: Picture) => [key, places[drawings.get(hashOf(source))!.key]!];
  return {
    ...page,
    places: Object.fromEntries(pictures.map(placeOf)),
    page: await products.write(folder, 'webp', bytes),
  };
}
