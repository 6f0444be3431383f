import type { Size } from '../scene/geometry';
import { stripPhoto } from './stripPhoto';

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
export async function decodeWithin(limits: PictureLimits, file: ArrayBuffer | Blob): Promise<ImageBitmap> {
  const photo = await openPhoto(file instanceof Blob ? await file.arrayBuffer() : file, limits);
  const decode = () => copySmaller(photo.file, photo, limits.side);
  return photo.width * photo.height > USUAL_PIXELS ? decodeInTurn(decode) : decode();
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

export interface Photo extends Size {
  /** Without what does not draw it. */
  file: Blob;
}

/** Decodes nothing yet. Fails for a picture with more pixels than allowed, and for whatever is no photo. */
export async function openPhoto(
  data: ArrayBuffer,
  { pixels }: Pick<PictureLimits, 'pixels'>,
): Promise<Photo> {
  const file = stripPhoto(data);
  const image = new Image();
  const address = URL.createObjectURL(file);
  await new Promise((loaded, failed) => {
    image.onload = loaded;
    image.onerror = () => failed(new Error('no photo'));
    image.src = address;
  }).finally(() => URL.revokeObjectURL(address));
  const { naturalWidth: width, naturalHeight: height } = image;
  if (width * height > pixels) throw new Error(`${width}x${height} pixels are too many`);
  return { file, width, height };
}
