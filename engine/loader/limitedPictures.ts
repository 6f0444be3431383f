import type { Size } from '../scene/geometry';

/** For pictures whose addresses strangers choose: a few kilobytes can unfold to gigabytes. */
export interface PictureLimits {
  /** Length of the file. */
  bytes: number;
  /** Width times height. */
  pixels: number;
  /** A longer one is squeezed: whoever shows the picture stretches it to its place. */
  side: number;
}

/** Some megabytes each, which several may take at a time. */
const USUAL_PIXELS = 1_000_000;

let last: Promise<unknown> = Promise.resolve();

/** One after another: while it is decoded, a picture takes all its pixels. */
export function decodeInTurn<T>(decode: () => Promise<T>): Promise<T> {
  const decoded = last.then(decode);
  last = decoded.catch(() => {});
  return decoded;
}

/** A usual one does not wait for those that take long. */
export async function decodeWithin(limits: PictureLimits, file: Blob): Promise<ImageBitmap> {
  const size = await measurePhoto(file, limits);
  const decode = () => copySmaller(file, size, limits.side);
  return size.width * size.height > USUAL_PIXELS ? decodeInTurn(decode) : decode();
}

/** Never larger. What a canvas draws instead, the browser keeps at its full size, up to half a gigabyte. */
export function copySmaller(
  picture: ImageBitmapSource,
  { width, height }: Size,
  side: number,
): Promise<ImageBitmap> {
  return createImageBitmap(picture, {
    premultiplyAlpha: 'premultiply',
    resizeWidth: Math.min(width, side),
    resizeHeight: Math.min(height, side),
    resizeQuality: 'medium',
  });
}

/** Decodes nothing yet. Fails for a picture with more pixels than allowed, and for whatever is no photo. */
export async function measurePhoto(file: Blob, { pixels }: Pick<PictureLimits, 'pixels'>): Promise<Size> {
  const image = new Image();
  // Under this type the browser reads all kinds of photos, but no SVG: one of 1 kB can hold the page up for ever.
  const address = URL.createObjectURL(file.slice(0, file.size, 'image/png'));
  await new Promise((loaded, failed) => {
    image.onload = loaded;
    image.onerror = () => failed(new Error('no photo'));
    image.src = address;
  }).finally(() => URL.revokeObjectURL(address));
  const { naturalWidth: width, naturalHeight: height } = image;
  if (width * height > pixels) throw new Error(`${width}x${height} pixels are too many`);
  return { width, height };
}
