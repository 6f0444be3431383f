/** Pictures of players that come from other servers. Their addresses were written by other players' devices. */
import { copySmaller, decodeInTurn, loader, openPhoto, type Size } from '#engine';
import { getRequestParameters } from '../../core/addresses';
import { Cache } from '../../core/Cache';
import { wait } from '../../core/callbacks';
import { isRecord } from '../../core/records';
import { vandrel } from '../../vandrel';

export type Picture = ImageBitmap | HTMLCanvasElement;

/** Share of the picture's width and height. */
export const CORNER_RADIUS = 0.25;
const LONGEST_ADDRESS = 2000;
/** Sign-ins hand out far smaller ones. Fifty photos straight from a camera would hold a phone up for seconds. */
const LIMITS = { bytes: 500_000, pixels: 2048 * 2048, side: 256 };
/** Each frame of an animated picture is a texture. */
const MOST_GIF_FRAMES = 100;
/** Of all its frames together, as they are decoded and as they are kept. */
const GIF_PIXELS = { decoded: 8 * LIMITS.pixels, kept: 512 * 512 };

export const photoCache = new Cache<ImageBitmap>(100);

/** Of the game's own pictures a stranger may name only these: no other bundle has to be loaded. */
export function isForeignAvatar(value: unknown): value is string {
  if (typeof value !== 'string' || value.length > LONGEST_ADDRESS) return false;
  return value.startsWith('#avatars/') || !/^[#@]/.test(value);
}

export function isExternal(value: unknown): boolean {
  return typeof value === 'string' && value.startsWith('http');
}

export function isExpiredFacebookPhoto(address: string): boolean {
  const host = vandrel.config.facebookPhotoHost;
  if (!host || address.split('/')[2] !== host) return false;
  const { ext } = getRequestParameters(address.slice(address.indexOf('?')), true);
  return Number(ext || Number.NaN) * 1000 < Date.now();
}

/** The address to ask for. Undefined when it is malformed or has expired. */
export function findPhotoAddress(value: string): string | undefined {
  try {
    let address = decodeURIComponent(value);
    // A page that came by https may fetch no file by http.
    if (location.protocol === 'https:') address = address.replace(/^http:/, 'https:');
    return isExpiredFacebookPhoto(address) ? undefined : address;
  } catch {
    return undefined;
  }
}

export function loadPhoto(address: string, callback: (photo?: ImageBitmap) => void): void {
  const cached = photoCache.get(address);
  if (cached) {
    callback(cached);
    return;
  }
  loader.loadImageBitmap(address, { limits: LIMITS }, (_error, photo) => {
    if (photo) photoCache.set(address, photo);
    callback(photo);
  });
}

/** Takes a picture value, or a list of values and of players. The call-back gets false for a photo that failed. */
export function preloadPhotos(
  value: unknown,
  callback: (photo?: ImageBitmap | false) => void = () => {},
): void {
  if (Array.isArray(value)) {
    const done = wait(value.length, () => callback());
    for (const one of value) preloadPhotos(isRecord(one) ? one.avatar : one, done);
    return;
  }
  const isPhoto = typeof value === 'string' && !/^$|^[#@]|\.gif/.test(value);
  const address = isPhoto && findPhotoAddress(value);
  if (!address) {
    callback();
    return;
  }
  loadPhoto(address, (photo) => callback(photo ?? false));
}

/** A web view without a decoder for animations gives the first frame alone. */
export async function loadGifFrames(address: string): Promise<Picture[]> {
  if (typeof ImageDecoder === 'undefined') {
    return new Promise((resolve) => loadPhoto(address, (photo) => resolve(photo ? [photo] : [])));
  }
  const data = await loadBytes(address);
  return decodeInTurn(async () => {
    const size = await openPhoto(data, LIMITS);
    const decoder = new ImageDecoder({ data, type: 'image/gif' });
    try {
      await decoder.tracks.ready;
      return await decodeFrames(decoder, size);
    } finally {
      decoder.close();
    }
  });
}

function loadBytes(address: string): Promise<ArrayBuffer> {
  return new Promise((loaded, failed) => {
    loader.loadBinary(address, (error, bytes) => (bytes ? loaded(bytes) : failed(error)), LIMITS.bytes);
  });
}

async function decodeFrames(decoder: ImageDecoder, size: Size): Promise<Picture[]> {
  const pixels = size.width * size.height;
  const frameCount = decoder.tracks.selectedTrack?.frameCount ?? 0;
  const count = Math.min(frameCount, MOST_GIF_FRAMES, Math.floor(GIF_PIXELS.decoded / pixels));
  const side = Math.min(LIMITS.side, Math.floor(Math.sqrt(GIF_PIXELS.kept / count)));
  const frames: Picture[] = [];
  for (let frameIndex = 0; frameIndex < count; frameIndex++) {
    const { image } = await decoder.decode({ frameIndex });
    frames.push(await copySmaller(image, size, side));
    image.close();
  }
  return frames;
}

export function roundCorners(picture: Picture): HTMLCanvasElement {
  const { width, height } = picture;
  const context = createContext(width, height);
  context.scale(width, height);
  context.moveTo(0.5, 0);
  context.arcTo(1, 0, 1, 1, CORNER_RADIUS);
  context.arcTo(1, 1, 0, 1, CORNER_RADIUS);
  context.arcTo(0, 1, 0, 0, CORNER_RADIUS);
  context.arcTo(0, 0, 1, 0, CORNER_RADIUS);
  context.clip();
  context.drawImage(picture, 0, 0, 1, 1);
  return context.canvas;
}

function createContext(width: number, height: number): CanvasRenderingContext2D {
  return Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;
}
