import { ImageLoads, type ImageOptions } from './ImageLoads';
import { keyAddressOf, type ListEnd, ListLoad, type ListOptions, type LoadItem } from './ListLoad';
import {
  LOAD_ERROR_STATUS,
  LOAD_PARSE_ERROR_STATUS,
  LOAD_TIMEOUT,
  LOAD_TIMEOUT_STATUS,
  type LoadCallback,
  loadError,
} from './LoadError';
import { forgetAhead, isCompleteResponse, request, requestAhead, responseDetails } from './requests';

/** Stands for a resource wherever an address is taken. */
export interface ResourceHandle {
  getUrl(): string | TypedItem | undefined;
  /** The handle that really holds the data, if any does now. */
  resolve?(): ResourceHandle | undefined;
  /** Answer of handles that hold parsed data themselves. */
  getJson?(): unknown;
}

/** An item whose kind is said rather than read off its address. */
export interface TypedItem {
  type: string;
  src?: string;
  name?: string;
  srcs?: readonly string[];
}

/** Loads the items of one kind. */
export interface KindLoader {
  load(
    realUrl: string,
    url: string,
    item: LoadItem,
    callback: LoadCallback<unknown>,
    options: ListOptions,
  ): void;
  basePath?: string;
  /** For kinds that can be fetched ahead: how their loads read the answer. */
  readsAhead?(realUrl: string): XMLHttpRequestResponseType | undefined;
}

/** Fetches files by address, keeps what it loaded, and loads whole lists through one loader for each kind. */
export class Loader {
  /** Goes before addresses that are not absolute. */
  resourcePath = '';
  timeoutMs = LOAD_TIMEOUT;
  /** Every request bypasses caches. */
  noCache = false;
  /** The page runs inside an app that may read pictures of other origins. */
  isNativeHost = false;
  /** Addresses that were added to the page as scripts, also those that failed. */
  readonly loadedScripts = new Set<string>();

  private readonly resources = new Map<string, unknown>();
  private readonly noCacheStamps = new Map<string, number>();
  private readonly kinds = new Map<string, KindLoader>();
  private kindPattern: RegExp | undefined;
  private readonly images = new ImageLoads(this);
  /** Apart, for a stranger may name a file of the game: its own load would get the small copy. */
  private readonly limitedImages = new ImageLoads(this);

  /** Relative addresses lie in a folder. */
  getRealUrl(url: string, folder = this.resourcePath): string {
    if (!folder || /^((https?|ftp):\/\/\S+$|data:|blob:)/i.test(url)) return url;
    return `${folder.replace(/\/$/, '')}/${url}`;
  }

  /** What is really asked for: caches know an address with a new stamp for another file. */
  getRequestUrl(url: string): string {
    if (/^(data|blob):/i.test(url)) return url;
    const stamp = this.noCache ? Date.now() : this.noCacheStamps.get(url);
    return stamp === undefined ? url : `${url}${url.includes('?') ? '&' : '?'}_t=${stamp}`;
  }

  /** From now on, requests for the address bypass caches that hold a broken copy. */
  addNoCache(url: string): void {
    this.noCacheStamps.set(url, Date.now());
  }

  loadScript(url: string, isAsync: boolean, callback: LoadCallback<void>): void {
    const script = document.createElement('script');
    script.async = isAsync;
    this.loadedScripts.add(url);
    const end: LoadCallback<void> = (error) => {
      clearTimeout(timer);
      script.onload = null;
      script.onerror = null;
      script.remove();
      callback(error);
    };
    const timer = setTimeout(
      () => end(loadError('script', LOAD_TIMEOUT_STATUS, `Load ${url} timeout!`)),
      this.timeoutMs,
    );
    script.onload = () => end();
    script.onerror = () => end(loadError('script', LOAD_ERROR_STATUS, `Load ${url} failed!`));
    script.src = this.getRequestUrl(url);
    document.body.appendChild(script);
  }

  loadText(url: string, callback: (...result: TextResult) => void): void {
    this.fetch('text', url, 'text', (error, request) => callback(error, request?.responseText, request));
  }

  loadJson(url: string, callback: LoadCallback<unknown>): void {
    this.loadText(url, (error, text = '', request) => {
      if (error) {
        callback({ ...error, type: 'json' });
        return;
      }
      let value: unknown;
      try {
        value = JSON.parse(text);
      } catch (failure) {
        const answer = `status: ${request!.status} length: ${text.length}${responseDetails(request!)}`;
        const message = `parse json [${url}] failed : ${failure} ${answer}`;
        callback(loadError('json', LOAD_PARSE_ERROR_STATUS, message));
        return;
      }
      callback(undefined, value);
    });
  }

  loadBinary(url: string, callback: LoadCallback<ArrayBuffer>, mostBytes?: number): void {
    const done: LoadCallback<XMLHttpRequest> = (error, request) =>
      callback(error, request?.response as ArrayBuffer | undefined);
    this.fetch('binary', url, 'arraybuffer', done, mostBytes);
  }

  private fetch(
    type: string,
    url: string,
    responseType: XMLHttpRequestResponseType,
    callback: LoadCallback<XMLHttpRequest>,
    mostBytes?: number,
  ): void {
    const failed = `load ${url} failed!`;
    request(this.getRequestUrl(url), responseType, this.timeoutMs, {
      mostBytes,
      finished: (xhr) => {
        if (isCompleteResponse(xhr)) callback(undefined, xhr);
        else callback(loadError(type, xhr.status, failed + responseDetails(xhr)));
      },
      failed: (xhr) => callback(loadError(type, xhr.status, failed)),
      timedOut: () => callback(loadError(type, LOAD_TIMEOUT_STATUS, `Request timeout: ${failed}`)),
    });
  }

  /** Loads through an image element, which is returned unless the value was there already. */
  loadImage(
    url: string,
    options: ImageOptions | LoadCallback<HTMLImageElement>,
    callback?: LoadCallback<HTMLImageElement>,
    element?: HTMLImageElement,
  ): HTMLImageElement | undefined {
    const done = (
      typeof options === 'function' ? options : (callback ?? (() => {}))
    ) as LoadCallback<unknown>;
    const cached = this.resources.get(url);
    if (cached !== undefined) {
      done(undefined, cached);
      return undefined;
    }
    return this.images.loadElement(url, typeof options === 'function' ? {} : options, done, element);
  }

  loadImageBitmap(url: string, options: ImageOptions, callback: LoadCallback<ImageBitmap>): void {
    const loads = options.limits ? this.limitedImages : this.images;
    loads.loadBitmap(url, options, callback as LoadCallback<unknown>);
  }

  isLoading(url: string): boolean {
    return this.images.isLoading(url);
  }

  releaseImageCache(key: string): void {
    this.images.releaseImageCache(key);
  }

  /** What was loaded under an address, or what a handle stands for now. */
  get(source: string | ResourceHandle): unknown {
    if (typeof source === 'string') return this.resources.get(source);
    const handle = source.resolve ? source.resolve() : source;
    if (!handle) return undefined;
    if (handle.getJson) return handle.getJson();
    const url = handle.getUrl();
    return url === undefined ? undefined : this.resources.get(keyAddressOf(url));
  }

  /**
   * Brings a file near without reading it: until `forgetAhead`, its loads wait for no server. `done` is called however
   * that ends.
   */
  fetchAhead(url: string, done: () => void): void {
    const kind = this.getKindLoader(this.getType(url));
    const realUrl = this.getRealUrl(url, kind?.basePath);
    const responseType = this.resources.has(url) ? undefined : kind?.readsAhead?.(realUrl);
    if (responseType) requestAhead(this.getRequestUrl(realUrl), responseType, this.timeoutMs, done);
    else done();
  }

  forgetAhead(url: string): void {
    const kind = this.getKindLoader(this.getType(url));
    forgetAhead(this.getRequestUrl(this.getRealUrl(url, kind?.basePath)));
  }

  /** For what was made rather than loaded. */
  set(url: string, value: unknown): void {
    this.resources.set(url, value);
  }

  release(source: string | ResourceHandle): void {
    const url = typeof source === 'string' ? source : source.getUrl();
    if (url === undefined) return;
    const key = keyAddressOf(url);
    this.images.release(key);
    this.resources.delete(key);
  }

  /** A single text is a whole kind key; texts of a list are extensions without their dot. */
  register(kinds: string | readonly string[], loader: KindLoader): void {
    const keys = typeof kinds === 'string' ? [kinds.trim()] : kinds.map((kind) => `.${kind.trim()}`);
    for (const key of keys) this.kinds.set(key.toLowerCase(), loader);
    this.kindPattern = undefined;
  }

  getKindLoader(kind: string): KindLoader | undefined {
    return this.kinds.get(kind.toLowerCase());
  }

  /** The registered kind that the address ends with, the longest if several do; else its extension. */
  getType(url: string): string {
    this.kindPattern ??= new RegExp(
      `(${[...this.kinds.keys()].map(escapePattern).join('|')})(?:\\?.*)?$`,
      'i',
    );
    const known = this.kinds.size ? this.kindPattern.exec(url)?.[1] : undefined;
    return known ?? /(\.[^./?\\]*)(?:\?.*)?$/.exec(url)?.[1] ?? '';
  }

  /**
   * Loads a list. `end` gets the errors at the places of the items that failed, or nothing when none did, and
   * the values.
   */
  load(items: LoadItem | readonly LoadItem[], end?: ListEnd): void;
  load(items: LoadItem | readonly LoadItem[], options: ListOptions, end?: ListEnd): void;
  load(items: LoadItem | readonly LoadItem[], trigger: ListOptions['trigger'], end: ListEnd): void;
  load(
    items: LoadItem | readonly LoadItem[],
    second?: ListOptions | ListEnd | ListOptions['trigger'],
    third?: ListEnd,
  ): void {
    if (items === undefined) throw new Error('arguments error!');
    const list = Array.isArray(items) ? (items as readonly LoadItem[]) : [items as LoadItem];
    let options: ListOptions = {};
    let end = third;
    if (typeof second === 'object') options = second;
    else if (third) options = { trigger: second as ListOptions['trigger'] };
    else end = second as ListEnd | undefined;
    new ListLoad(this, list, options, end ?? options.end).start();
  }
}

type TextResult = [error?: ReturnType<typeof loadError>, text?: string, request?: XMLHttpRequest];

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}
