import { attempt, hooks } from '../hooks';
import { LOAD_ERROR_STATUS, type LoadCallback, type LoadError, loadError } from './LoadError';
import type { Loader, ResourceHandle, TypedItem } from './Loader';

export type LoadItem = string | TypedItem | ResourceHandle;
export type ListEnd = (errors: (LoadError | undefined)[] | undefined, values: unknown[]) => void;

export interface ListOptions {
  /** After each item: its value, the number of items, and how many have loaded so far. */
  trigger?: (value: unknown, count: number, loaded: number) => void;
  end?: ListEnd;
  /** For pictures: decodes them, and keeps their raw data for a quick second load. */
  decode?: boolean;
  imageCache?: boolean;
  /** The whole record reaches every kind loader. */
  [forKindLoaders: string]: unknown;
}

/** More requests at once only make a phone's connection drop some. */
const MOBILE_LIMIT = 20;

export function keyAddressOf(item: string | TypedItem): string {
  if (typeof item === 'string') return item;
  return item.src ?? `${item.name}.${item.type.toLowerCase()}`;
}

/** One running load of a list. */
export class ListLoad {
  private readonly errors: (LoadError | undefined)[] = [];
  private readonly values: unknown[] = [];
  private readonly limit = /android|iphone|ipad|mobile/i.test(navigator.userAgent) ? MOBILE_LIMIT : Infinity;
  private next = 0;
  private running = 0;
  private finished = 0;
  private loaded = 0;
  private starting = false;

  constructor(
    private readonly loader: Loader,
    private readonly items: readonly LoadItem[],
    private readonly options: ListOptions,
    private readonly end: ListEnd | undefined,
  ) {}

  start(): void {
    if (this.items.length) this.startItems();
    else this.end?.(undefined, this.values);
  }

  private startItems(): void {
    // Items that are cached end while they start: the loop goes on with the next one, not a deeper call.
    if (this.starting) return;
    this.starting = true;
    while (this.next < this.items.length && this.running < this.limit) {
      this.running++;
      this.startItem(this.next++);
    }
    this.starting = false;
  }

  private startItem(index: number): void {
    const { loader } = this;
    const item = this.items[index]!;
    const address = (typeof item === 'object' && 'getUrl' in item ? item.getUrl() : item) ?? String(item);
    const key = keyAddressOf(address as string | TypedItem);
    const typed = typeof address === 'object' ? (address as TypedItem) : undefined;
    const url = typed?.srcs?.join(',') ?? key;
    const cached = loader.get(key);
    if (cached !== undefined) {
      this.finishItem(index, undefined, cached);
      return;
    }
    const kind = typed ? `.${typed.type.toLowerCase()}` : loader.getType(key);
    const kindLoader = loader.getKindLoader(kind);
    if (!kindLoader) {
      const message = `loader for [${kind}] doesn't exist!`;
      this.finishItem(index, { ...loadError('unknown', LOAD_ERROR_STATUS, message), url });
      return;
    }
    const realUrl = loader.getRealUrl(key, kindLoader.basePath);
    let ended = false;
    const done: LoadCallback<unknown> = (error, value) => {
      if (ended) return;
      ended = true;
      if (error) {
        console.warn(`load failed: ${url}`, error.errorMessage);
        const { type, status, errorMessage } = error;
        this.finishItem(index, { url, type, status, errorMessage });
      } else {
        loader.set(key, value);
        this.finishItem(index, undefined, value);
      }
    };
    try {
      kindLoader.load(realUrl, key, item, done, this.options);
    } catch (error) {
      // Whoever waits for the list must not wait for ever.
      hooks.reportError(error);
      done(loadError('unknown', LOAD_ERROR_STATUS, String(error)));
    }
  }

  private finishItem(index: number, error?: LoadError, value?: unknown): void {
    this.running--;
    this.finished++;
    if (error) this.errors[index] = error;
    else this.loaded++;
    this.values[index] = value;
    attempt(() => this.options.trigger?.(value, this.items.length, this.loaded));
    if (this.finished < this.items.length) this.startItems();
    else this.end?.(this.errors.length ? this.errors : undefined, this.values);
  }
}
