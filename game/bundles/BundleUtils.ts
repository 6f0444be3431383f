import type { AtlasRegion, Point, Rect, Size, Texture } from '#engine';

/** Where one picture lies on the page, in pixels. */
export interface FrameData {
  rect: Rect;
  rotated: boolean;
  /** Offset of a trimmed picture. */
  offset: Point;
  /** Untrimmed. */
  size: Size;
  trimmed?: boolean;
  spriteOffset?: Point;
  /** A sprite frame took it; what nobody took belongs to the skeletons. */
  spriteFrame?: boolean;
  /** The page, or a file of its own. */
  texture?: Texture;
}

export interface ParsedAtlas {
  frames: Record<string, FrameData>;
  animations: Record<string, never>;
  meta: { image: string; size: { w: number; h: number }; format: string; density: number; version: string };
}

export interface AtlasPage {
  name: string;
  width: number;
  height: number;
  texture: Texture;
}

/** A picture for the skeleton runtime, with its place on the page as parts of the page's sides too. */
export interface BundleRegion extends AtlasRegion {
  page: AtlasPage;
  u: number;
  v: number;
  u2: number;
  v2: number;
  index: number;
}

type Pair = [number, number];

function readPair(text: string | undefined, line: string): Pair {
  if (text === undefined) throw new Error(`Not a picture of an atlas: "${line}"`);
  return text.split(',').map(Number) as Pair;
}

function parseFrame(line: string): [name: string, frame: FrameData] {
  const [name = '', place, extent, turned, untrimmed, shift] = line.split(';');
  const [x, y] = readPair(place, line);
  const [width, height] = readPair(extent, line);
  const [fullWidth, fullHeight] = untrimmed ? readPair(untrimmed, line) : [width, height];
  const [offsetX, offsetY] = shift ? readPair(shift, line) : [0, 0];
  return [
    name,
    {
      rect: { x, y, width, height },
      rotated: Boolean(turned),
      offset: { x: offsetX, y: offsetY },
      size: { width: fullWidth, height: fullHeight },
      trimmed: fullWidth !== width || fullHeight !== height,
      spriteOffset: { x: offsetX + width / 2 - fullWidth / 2, y: offsetY + height / 2 - fullHeight / 2 },
    },
  ];
}

/**
 * One line for the page, `file;w,h;format[;density]`, and one for each picture, in design units:
 * `name;x,y;w,h[;turned[;full w,h[;offset]]]`.
 */
export const BundleUtils = {
  parseAtlas(text: string): ParsedAtlas {
    const [header = '', ...lines] = text.replace(/\r\n/g, '\n').split('\n');
    const [image = '', size, format = '', density] = header.split(';');
    const [w, h] = readPair(size, header);
    return {
      frames: Object.fromEntries(lines.map(parseFrame)),
      animations: {},
      meta: { image, size: { w, h }, format, density: Number(density) || 1, version: '1.0' },
    };
  },

  /** Its size is that of the texture that came, whatever the text says. */
  createPage({ meta }: ParsedAtlas, texture: Texture): AtlasPage {
    const { pixelWidth, pixelHeight, density } = texture;
    return { name: meta.image, width: pixelWidth / density, height: pixelHeight / density, texture };
  },

  createRegion(name: string, { rect, rotated, size, offset }: FrameData, page: AtlasPage): BundleRegion {
    const { x, y, width, height } = rect;
    const across = rotated ? height : width;
    const down = rotated ? width : height;
    return {
      name,
      page,
      rotate: rotated,
      u: x / page.width,
      v: y / page.height,
      u2: (x + across) / page.width,
      v2: (y + down) / page.height,
      x,
      y,
      width,
      height,
      originalWidth: size.width,
      originalHeight: size.height,
      offsetX: offset.x,
      offsetY: offset.y,
      index: -1,
      texture: page.texture,
    };
  },

  /** A whole picture file as the one region of a page of its own. */
  createSourceRegion(name: string, texture: Texture): BundleRegion {
    const size = { width: texture.pixelWidth, height: texture.pixelHeight };
    const frame = { rect: { x: 0, y: 0, ...size }, rotated: false, size, offset: { x: 0, y: 0 } };
    return BundleUtils.createRegion(name, frame, { name, ...size, texture });
  },
};
