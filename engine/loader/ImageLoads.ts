import { attempt } from '../hooks';
import { takeDecoded } from './decodedAhead';
import {
  LOAD_DECODE_ERROR_STATUS,
  LOAD_ERROR_STATUS,
  LOAD_TIMEOUT_STATUS,
  type LoadCallback,
  type LoadError,
  loadError,
} from './LoadError';
import type { Loader } from './Loader';
import { decodeWithin, type PictureLimits } from './limitedPictures';
import { isCompleteResponse, request, responseDetails } from './requests';

export interface ImageOptions {
  /** Asks without credentials, so that the picture may become a texture. Default: yes. */
  isCrossOrigin?: boolean;
  /** Decodes before the call-back, so that the first frame that shows the picture doesn't wait for it. */
  decode?: boolean;
  /** Keeps the raw picture under this key: a second load after the texture was freed asks no server. */
  imageCacheUrl?: string;
  /** For bitmaps: one that exceeds them counts as failed. */
  limits?: PictureLimits;
}

type Picture = HTMLImageElement | ImageBitmap;

interface InFlight {
  image?: HTMLImageElement;
  callbacks: LoadCallback<Picture>[];
}

/** The loads of pictures: one fetch for each address at a time, however many wait for it. */
export class ImageLoads {
  private readonly inFlight = new Map<string, InFlight>();
  private readonly imageCache = new Map<string, Blob | HTMLImageElement>();

  constructor(private readonly loader: Loader) {}

  isLoading(url: string): boolean {
    return this.inFlight.has(url);
  }

  /** Those who wait are not called any more. */
  release(url: string): void {
    this.inFlight.delete(url);
  }

  releaseImageCache(key: string): void {
    this.imageCache.delete(key);
  }

  loadElement(
    url: string,
    options: ImageOptions,
    callback: LoadCallback<Picture>,
    element?: HTMLImageElement,
  ): HTMLImageElement | undefined {
    const running = this.inFlight.get(url);
    if (running) {
      running.callbacks.push(callback);
      return running.image;
    }
    const cached = options.imageCacheUrl && this.imageCache.get(options.imageCacheUrl);
    const ready = cached instanceof HTMLImageElement ? cached : undefined;
    const image = ready ?? element ?? new Image();
    const record: InFlight = { image, callbacks: [callback] };
    this.inFlight.set(url, record);
    if (ready) this.elementLoaded(url, record, options);
    else this.fetchElement(url, record, options);
    return image;
  }

  private fetchElement(url: string, record: InFlight, options: ImageOptions): void {
    const image = record.image!;
    const end = (error?: LoadError) => {
      clearTimeout(timer);
      image.onload = null;
      image.onerror = null;
      if (this.inFlight.get(url) !== record) return;
      if (error) this.elementFailed(url, record, options, error);
      else this.elementLoaded(url, record, options);
    };
    const timer = setTimeout(
      () => end(loadError('image', LOAD_TIMEOUT_STATUS, 'load image timeout')),
      this.loader.timeoutMs,
    );
    image.onload = () => end();
    image.onerror = () => end(loadError('image', LOAD_ERROR_STATUS, 'load image failed'));
    image.crossOrigin = options.isCrossOrigin !== false && this.allowsCrossOrigin(url) ? 'anonymous' : null;
    image.src = this.loader.getRequestUrl(url);
  }

  /** Pages opened from files can't ask across origins, except in a host that lifts the rule. */
  private allowsCrossOrigin(url: string): boolean {
    return (this.loader.isNativeHost && url.startsWith('https:')) || location.origin !== 'file://';
  }

  private elementLoaded(url: string, record: InFlight, options: ImageOptions): void {
    const image = record.image!;
    const deliver = () => {
      if (this.inFlight.get(url) !== record) return;
      if (options.imageCacheUrl) this.imageCache.set(options.imageCacheUrl, image);
      this.deliver(url, record, undefined, image);
    };
    if (options.decode && image.decode) image.decode().then(deliver, deliver);
    else deliver();
  }

  private elementFailed(url: string, record: InFlight, options: ImageOptions, error: LoadError): void {
    const image = record.image!;
    if (location.protocol === 'https:' || image.crossOrigin !== 'anonymous') {
      this.deliver(url, record, error);
      return;
    }
    // A server without cross-origin headers still gives the picture to a plain request.
    const again: InFlight = { image, callbacks: record.callbacks };
    this.inFlight.set(url, again);
    this.fetchElement(url, again, { ...options, isCrossOrigin: false });
  }

  loadBitmap(url: string, options: ImageOptions, callback: LoadCallback<Picture>): void {
    const running = this.inFlight.get(url);
    if (running) {
      running.callbacks.push(callback);
      return;
    }
    const record: InFlight = { callbacks: [callback] };
    this.inFlight.set(url, record);
    const key = options.imageCacheUrl;
    const cached = key && this.imageCache.get(key);
    if (cached instanceof Blob) {
      this.awaitBitmap(url, record, decode(cached), key);
      return;
    }
    const { loader } = this;
    // One whose file is to be kept or judged needs the file.
    const decoded =
      key || options.limits ? undefined : takeDecoded(loader.getRequestUrl(url), loader.timeoutMs);
    if (!decoded) this.fetchBitmap(url, record, options);
    else
      decoded.then(
        (bitmap) => this.deliverBitmap(url, record, bitmap),
        () => this.fetchBitmap(url, record, options),
      );
  }

  private fetchBitmap(url: string, record: InFlight, options: ImageOptions): void {
    const fail = (status: number, message: string) => {
      if (this.inFlight.get(url) === record) {
        this.deliver(url, record, loadError('image', status, message));
      }
    };
    // Not as a blob: the browser answers no such request from the page's preloads, and fetches the picture again.
    request(this.loader.getRequestUrl(url), 'arraybuffer', this.loader.timeoutMs, {
      mostBytes: options.limits?.bytes,
      finished: (xhr) => {
        const bytes = xhr.response as ArrayBuffer | Blob | null;
        if (this.inFlight.get(url) !== record) return;
        const size = bytes instanceof Blob ? bytes.size : bytes?.byteLength;
        if (!isCompleteResponse(xhr) || !size) {
          fail(xhr.status, `load bitmap failed: HTTP ${xhr.status}${responseDetails(xhr)}`);
          return;
        }
        const { limits, imageCacheUrl: key } = options;
        if (limits) {
          this.awaitBitmap(url, record, decodeWithin(limits, bytes!));
          return;
        }
        const type = xhr.getResponseHeader('Content-Type') ?? '';
        // To make one takes the page's thread a few milliseconds, so what was fetched ahead came as one.
        const blob = bytes instanceof Blob ? bytes : new Blob([bytes!], { type });
        if (key) this.imageCache.set(key, blob);
        this.awaitBitmap(url, record, decode(blob), key);
      },
      failed: () => fail(LOAD_ERROR_STATUS, `load bitmap error: ${url}`),
      timedOut: () => fail(LOAD_TIMEOUT_STATUS, `load bitmap timeout: ${url}`),
    });
  }

  private awaitBitmap(url: string, record: InFlight, decoded: Promise<ImageBitmap>, key?: string): void {
    decoded.then(
      (bitmap) => this.deliverBitmap(url, record, bitmap),
      (error: Error) => {
        if (key) this.imageCache.delete(key);
        if (this.inFlight.get(url) !== record) return;
        const message = error?.message || `createImageBitmap failed: ${url}`;
        this.deliver(url, record, loadError('image', LOAD_DECODE_ERROR_STATUS, message));
      },
    );
  }

  private deliverBitmap(url: string, record: InFlight, bitmap: ImageBitmap): void {
    if (this.inFlight.get(url) === record) this.deliver(url, record, undefined, bitmap);
    else bitmap.close();
  }

  private deliver(url: string, record: InFlight, error?: LoadError, picture?: Picture): void {
    this.inFlight.delete(url);
    for (const callback of record.callbacks) attempt(() => callback(error, picture));
  }
}

function decode(file: Blob): Promise<ImageBitmap> {
  return createImageBitmap(file, { premultiplyAlpha: 'premultiply' });
}
