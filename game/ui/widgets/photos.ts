/** Pictures of players that come from other servers. Their addresses were written by other players' devices. */
import { loader } from '#engine';
import { getRequestParameters } from '../../core/addresses';
import { Cache } from '../../core/Cache';
import { wait } from '../../core/callbacks';
import { isRecord } from '../../core/records';
import { vandrel } from '../../vandrel';

export type Picture = HTMLImageElement | HTMLCanvasElement;

/** Share of the picture's width and height. */
export const CORNER_RADIUS = 0.25;
/** Each frame of an animated picture is a texture. */
const MOST_GIF_FRAMES = 100;

export const photoCache = new Cache<HTMLImageElement>(100);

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
    const address = decodeURIComponent(value);
    return isExpiredFacebookPhoto(address) ? undefined : address;
  } catch {
    return undefined;
  }
}

export function loadPhoto(address: string, callback: (photo?: HTMLImageElement) => void): void {
  const cached = photoCache.get(address);
  if (cached) callback(cached);
  else loader.loadImage(address, (error, photo) => callback(error || isSealed(photo!) ? undefined : photo));
}

/**
 * After one failed request the loader asks again without cross-origin rights. No texture can be made of what it then
 * gets: the face would stay empty, and be reported as an error wherever it is shown.
 */
function isSealed(photo: HTMLImageElement): boolean {
  if (photo.crossOrigin !== null) return false;
  const context = document.createElement('canvas').getContext('2d')!;
  try {
    context.drawImage(photo, 0, 0, 1, 1);
    context.getImageData(0, 0, 1, 1);
    return false;
  } catch {
    return true;
  }
}

/** Takes a picture value, or a list of values and of players. The call-back gets false for a photo that failed. */
export function preloadPhotos(
  value: unknown,
  callback: (photo?: HTMLImageElement | false) => void = () => {},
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
  loadPhoto(address, (photo) => {
    if (photo) photoCache.set(address, photo);
    callback(photo ?? false);
  });
}

/** A web view without a decoder for animations gives the first frame alone. */
export async function loadGifFrames(address: string): Promise<Picture[]> {
  if (typeof ImageDecoder === 'undefined') {
    return new Promise((resolve) => loadPhoto(address, (photo) => resolve(photo ? [photo] : [])));
  }
  const data = await (await fetch(address)).arrayBuffer();
  const decoder = new ImageDecoder({ data, type: 'image/gif' });
  try {
    await decoder.tracks.ready;
    const count = Math.min(decoder.tracks.selectedTrack?.frameCount ?? 0, MOST_GIF_FRAMES);
    const frames: Picture[] = [];
    for (let frameIndex = 0; frameIndex < count; frameIndex++) {
      const { image } = await decoder.decode({ frameIndex });
      const context = createContext(image.displayWidth, image.displayHeight);
      context.drawImage(image, 0, 0);
      image.close();
      frames.push(context.canvas);
    }
    return frames;
  } finally {
    decoder.close();
  }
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
