import type { Size } from '../scene/geometry';

/** For pictures whose addresses strangers choose: a few kilobytes can unfold to gigabytes. */
export interface PictureLimits {
  /** Length of the file. */
  bytes: number;
  /** Width times height. */
  pixels: number;
  /** What is wider or higher comes as a smaller copy. */
  side: number;
}

let last: Promise<unknown> = Promise.resolve();

/** One after another: while it is decoded, a picture takes all its pixels. */
export function decodeInTurn<T>(decode: () => Promise<T>): Promise<T> {
  const decoded = last.then(decode);
  last = decoded.catch(() => {});
  return decoded;
}

export function decodeWithin(limits: PictureLimits, file: Blob): Promise<ImageBitmap> {
  return decodeInTurn(async () => {
    const size = await measurePhoto(file, limits);
    return copySmaller(file, size, limits.side / Math.max(size.width, size.height));
  });
}

/** Never larger. What a canvas draws instead, the browser keeps at its full size, up to half a gigabyte. */
export function copySmaller(
  picture: ImageBitmapSource,
  { width, height }: Size,
  scale: number,
): Promise<ImageBitmap> {
  return createImageBitmap(picture, {
    premultiplyAlpha: 'premultiply',
    resizeWidth: Math.ceil(width * Math.min(1, scale)),
    resizeHeight: Math.ceil(height * Math.min(1, scale)),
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
