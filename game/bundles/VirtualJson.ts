import type { Bundle } from './Bundle';
import type { JsonItem } from './manifest';
import { VirtualResource } from './VirtualResource';

/** A data item: a prefab, a skeleton, a dictionary, a table. */
export class VirtualJson extends VirtualResource {
  /** Name of the item in the bundle's pack. */
  name?: string;
  /** The data came with the manifest and never goes. */
  inline = false;
  fromSource = false;
  url?: string;
  regions?: unknown;
  data: unknown;
  /** What a reader built from the data, such as a parsed skeleton. */
  cachedData: unknown;

  constructor(bundleName: string, key: string, item: JsonItem = '') {
    super(bundleName, key);
    if (typeof item === 'string') this.name = item;
    else if ('inline' in item) {
      this.inline = true;
      this.data = JSON.parse(item.data);
    } else {
      this.fromSource = true;
      this.url = item.url;
      this.regions = item.regions;
    }
  }

  protected tableOf(bundle: Bundle): Record<string, VirtualResource> {
    return bundle.jsons;
  }

  /** Whoever asks knows the form of the item; a bundle that is not loaded gives nothing. */
  getJson<T = unknown>(): T {
    return this.data as T;
  }

  setJsonData(data: unknown): void {
    this.data = data;
  }

  getCachedData<T = unknown>(): T {
    return this.cachedData as T;
  }

  setCachedData(data: unknown): void {
    this.cachedData = data;
  }

  override getUrl(): string | undefined {
    return this.fromSource ? this.url : undefined;
  }

  save(): JsonItem | undefined {
    if (this.inline) return { inline: true, data: JSON.stringify(this.data) };
    if (this.fromSource) return { fromSource: true, url: this.url!, regions: this.regions };
    return this.name;
  }

  override onUnload(): void {
    if (this.inline) return;
    this.data = undefined;
    this.cachedData = undefined;
  }
}
