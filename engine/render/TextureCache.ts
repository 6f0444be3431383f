import { hooks } from '../hooks';
import type { Size } from '../scene/geometry';
import { Texture } from './Texture';

/** Textures by address. */
export class TextureCache {
  /** Where an address is fetched from; the loader knows folders and stamps against stale copies. */
  getRequestUrl = (url: string): string => url;
  private readonly textures = new Map<string, Texture>();

  /** The known texture, or a new one: with the given image, or loading its own. */
  addImage(url: string, image?: TexImageSource): Texture {
    let texture = this.textures.get(url);
    if (!texture) {
      texture = new Texture(url);
      this.textures.set(url, texture);
      if (!image) this.load(texture);
    }
    if (image && texture.image !== image) texture.setImage(image);
    return texture;
  }
  /** For a picture that somebody else will load: with its size, nodes can be given parts of it already. */
  reserve(url: string, { width, height }: Size): Texture {
    const texture = Object.assign(new Texture(url), { pixelWidth: width, pixelHeight: height });
    this.textures.set(url, texture);
    return texture;
  }
  /** A handle stands for the address that it gives. */
  get(source: string | { getUrl(): unknown }): Texture | undefined {
    const url = typeof source === 'string' ? source : source.getUrl();
    return typeof url === 'string' ? this.textures.get(url) : undefined;
  }
  remove(url: string): void {
    this.textures.get(url)?.release();
    this.textures.delete(url);
  }

  /** Where the pictures were fetched from that came decoded. */
  listDecoded(): string[] {
    if (typeof ImageBitmap !== 'function') return [];
    const decoded = [...this.textures].filter(([, { image }]) => image instanceof ImageBitmap);
    return decoded.map(([url]) => this.getRequestUrl(url));
  }

  private load(texture: Texture): void {
    const image = new Image();
    image.crossOrigin = 'anonymous';
    image.onload = () => texture.setImage(image);
    image.onerror = () => {
      // The next request tries again.
      if (this.textures.get(texture.url) === texture) this.textures.delete(texture.url);
      hooks.reportError(new Error(`Image not loaded: ${texture.url}`));
    };
    image.src = this.getRequestUrl(texture.url);
  }
}

export const textureCache = new TextureCache();
