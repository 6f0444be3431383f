import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, extname, resolve } from 'node:path';
import sharp from 'sharp';
import { cache, root } from '../paths';
import { separateFilters } from './filters';

export interface Picture {
  key: string;
  /** Where it comes from, for messages. */
  file: string;
  /** The whole picture: an SVG that needs no other file any more, or the bytes of a PNG or JPG. */
  source: string | Buffer;
}

export interface Pixels {
  width: number;
  height: number;
  /** Red, green, blue and alpha, not premultiplied. */
  data: Buffer;
}

/**
 * Pixels for one design unit. Phones show a unit with 1.5 to 2 pixels: drawn at 1 all edges are soft, at 2 the pages
 * take twice the memory and nobody sees the difference.
 */
export const DENSITY = 1.5;

const TYPES: Record<string, string> = {
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
};

export const isPicture = (file: string) => extname(file) in TYPES;

/**
 * `<text>` in an SVG is set in the fonts of this project, so that it looks the same on every machine. The renderer
 * reads the variable when it first meets a text; a browser that is started later must not find it.
 */
async function useOwnFonts(): Promise<void> {
  const folder = `${root}node_modules/@expo-google-fonts/m-plus-rounded-1c`;
  const file = `${cache}fonts/fonts.conf`;
  const text = `<?xml version="1.0"?><!DOCTYPE fontconfig SYSTEM "fonts.dtd">
<fontconfig><dir>${folder}</dir><cachedir>${cache}fonts</cachedir></fontconfig>`;
  mkdirSync(dirname(file), { recursive: true });
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
  const before = process.env.FONTCONFIG_FILE;
  process.env.FONTCONFIG_FILE = file;
  const sample = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><text y="9">a</text></svg>';
  await sharp(Buffer.from(sample)).raw().toBuffer();
  if (before === undefined) delete process.env.FONTCONFIG_FILE;
  else process.env.FONTCONFIG_FILE = before;
}
const fontsReady = useOwnFonts();

/**
 * A picture may show others by their relative path, as in `<image href="../../../kit/coin.svg" …/>`: any browser
 * and editor draws that too. Their content takes the place of the path.
 */
export function embedPictures(svg: string, file: string, outer: readonly string[] = []): string {
  if (outer.includes(file)) throw new Error(`shows itself (${[...outer, file].join(' > ')})`);
  return svg.replace(/(<image\b[^>]*?\bhref=)(["'])(?!data:)(.*?)\2/gs, (_, before, quote, path) => {
    const shown = resolve(dirname(file), path);
    if (!existsSync(shown)) throw new Error(`shows ${path}, and there is no such file`);
    return `${before}${quote}${dataAddress(shown, [...outer, file])}${quote}`;
  });
}

function dataAddress(file: string, outer: readonly string[]): string {
  const type = TYPES[extname(file)];
  if (!type) throw new Error(`cannot show ${file}: only ${Object.keys(TYPES).join(', ')}`);
  const source = readPicture(file, outer);
  return `data:${type};base64,${Buffer.from(source).toString('base64')}`;
}

export function readPicture(file: string, outer: readonly string[] = []): string | Buffer {
  return extname(file) === '.svg'
    ? embedPictures(readFileSync(file, 'utf8'), file, outer)
    : readFileSync(file);
}

const open = ({ source }: Picture) =>
  sharp(typeof source === 'string' ? Buffer.from(separateFilters(source)) : source);

/** Fills exactly so many pixels; an SVG is drawn at that size, not enlarged. */
export async function renderPicture(picture: Picture, width: number, height: number): Promise<Pixels> {
  await fontsReady;
  const { data } = await open(picture)
    .resize(width, height, { fit: 'fill' })
    .toColourspace('srgb')
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  return { width, height, data };
}

export async function encodePicture(picture: Picture, quality = 80, density = DENSITY): Promise<Buffer> {
  const { width } = await sizeOf(picture);
  const isDrawn = typeof picture.source === 'string';
  return open(picture)
    .resize(isDrawn ? Math.round(width * density) : width)
    .webp({ quality, alphaQuality: 90, smartSubsample: true, effort: 5 })
    .toBuffer();
}

export async function sizeOf(picture: Picture): Promise<{ width: number; height: number }> {
  await fontsReady;
  const { width, height } = await sharp(Buffer.from(picture.source)).metadata();
  return { width, height };
}
