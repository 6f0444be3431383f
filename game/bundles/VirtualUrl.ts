import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import type { SoundFrames, TypedUrl, UrlItem } from './manifest';
import { soundsToLoad } from './soundsToLoad';
import { VirtualResource } from './VirtualResource';

const PACKED = 'res/packed/';

/** A file: a sound, a picture, a dictionary, a font, or the scripts of a plugin. */
export class VirtualUrl extends VirtualResource {
  /** With its code, as it stands in the manifest. */
  url?: string;
  type?: string;
  name?: string;
  src?: string;
  srcs?: readonly string[];
  fromSource = false;
  regionSource?: unknown;
  /** On a sound sheet: where each sound lies. */
  soundFrames?: SoundFrames;

  constructor(bundleName: string, key: string, item: UrlItem = '') {
    super(bundleName, key);
    this.parse(item);
  }

  parse(item: UrlItem): void {
    if (typeof item === 'string') this.url = item;
    else if ('type' in item) {
      this.type = item.type;
      this.name = item.name;
      this.src = item.src;
      this.srcs = item.srcs;
    } else {
      this.fromSource = true;
      this.url = item.url;
      this.regionSource = item.regionSource;
    }
  }

  protected tableOf(bundle: Bundle): Record<string, VirtualResource> {
    return bundle.urls;
  }

  isSound(): boolean {
    return this.url !== undefined && (this.url.includes('/sfx/') || this.url.endsWith('.mp3'));
  }

  isImage(): boolean {
    return this.url !== undefined && /\.(png|jpg|webp)$/.test(this.url);
  }

  /** Important sounds are loaded with their bundle, the others after it. */
  isImportant(): boolean {
    return Boolean(this.bundle?.important?.[this.key]) || soundsToLoad() === 'wait_all';
  }

  /** Full addresses are short in the manifest: their first character says what stands before the rest. */
  expandUrl(address: string): string {
    const packed = `${vandrel.config.staticUrl ?? ''}${PACKED}`;
    const rest = address.slice(1);
    switch (address[0]) {
      case '$':
        return `${packed}sounds/${rest}`;
      case '~':
        return `${packed}${rest}`;
      case '@': {
        const { resolution } = vandrel;
        if (!resolution?.isInitialized()) {
          throw new Error(`${this} can't expand url while resolution is not defined`);
        }
        return `${packed}${this.bundleName}/${resolution.resolutionName}/${rest}`;
      }
      default:
        return address;
    }
  }

  private typed(): TypedUrl {
    const { type, name, src, srcs } = this;
    return { type: type!, name: name!, ...(src ? { src } : {}), srcs: [...srcs!] };
  }

  override getUrl(): string | TypedUrl | undefined {
    if (this.type !== undefined) {
      return { ...this.typed(), srcs: this.srcs!.map((source) => this.expandUrl(source)) };
    }
    return this.url && this.expandUrl(this.url);
  }

  save(): TypedUrl | { fromSource: true; url?: string } | { url?: string } {
    if (this.type !== undefined) return this.typed();
    return this.fromSource ? { fromSource: true, url: this.url } : { url: this.url };
  }
}
