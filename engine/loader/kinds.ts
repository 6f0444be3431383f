import { graphics } from '../render/graphics';
import type { Texture } from '../render/Texture';
import { textureCache } from '../render/TextureCache';
import {
  LOAD_ERROR_STATUS,
  LOAD_TIMEOUT_STATUS,
  type LoadCallback,
  type LoadError,
  loadError,
} from './LoadError';
import type { KindLoader, Loader, TypedItem } from './Loader';

/** Whether pictures may be decoded from their raw data, which a phone's browser does beside the page's thread. */
export const imageDecoding = { ENABLE_CREATE_IMAGE_BITMAP: false };

/** The kinds that every page needs; the game adds its sounds and plugins. */
export function registerKinds(loader: Loader): void {
  loader.register(['txt', 'xml', 'atlas'], {
    load: (realUrl, _url, _item, done) => loader.loadText(realUrl, done),
  });
  loader.register(['json'], {
    load: (realUrl, _url, _item, done) => loader.loadJson(realUrl, done),
    readsAhead: () => 'text',
  });
  loader.register(['bin'], {
    load: (realUrl, _url, _item, done) => loader.loadBinary(realUrl, done as LoadCallback<ArrayBuffer>),
  });
  loader.register(['png', 'jpg', 'jpeg', 'webp', 'gif', 'bmp', 'svg'], textureLoader(loader));
  loader.register(['font'], fontLoader(loader));
  textureCache.getRequestUrl = (url) => loader.getRequestUrl(loader.getRealUrl(url));
}

const canDecodeBitmap = (realUrl: string) =>
  imageDecoding.ENABLE_CREATE_IMAGE_BITMAP && !realUrl.startsWith('file:');

function textureLoader(loader: Loader): KindLoader {
  return {
    readsAhead: (realUrl) => (canDecodeBitmap(realUrl) ? 'blob' : undefined),
    load(realUrl, url, _item, callback, options) {
      const decode = !!options.decode && graphics.gl !== null;
      const imageCacheUrl = options.imageCache ? url : undefined;
      const done = (error?: LoadError, picture?: TexImageSource) => {
        if (error) callback(error);
        else callback(undefined, textureOf(url, picture!));
      };
      if (decode && canDecodeBitmap(realUrl)) {
        loader.loadImageBitmap(realUrl, { imageCacheUrl }, done);
      } else {
        loader.loadImage(realUrl, { decode, imageCacheUrl }, done);
      }
    },
  };
}

function textureOf(url: string, picture: TexImageSource): Texture {
  const known = textureCache.get(url);
  return known?.loaded ? known : textureCache.addImage(url, picture);
}

const FONT_FORMATS: Record<string, string> = {
  eot: 'embedded-opentype',
  ttf: 'truetype',
  otf: 'opentype',
  woff: 'woff',
  woff2: 'woff2',
};

/** A web font of several sources, of which the browser takes the first that it can read. */
function fontLoader(loader: Loader): KindLoader {
  return {
    load(_realUrl, _url, item, callback) {
      const address = 'getUrl' in (item as object) ? (item as { getUrl(): unknown }).getUrl() : item;
      const { name = '', srcs = [] } = address as TypedItem;
      const sources = srcs.map((src) => {
        const format = FONT_FORMATS[/\.(\w+)(\?.*)?$/.exec(src)?.[1]?.toLowerCase() ?? ''];
        return `url(${JSON.stringify(loader.getRequestUrl(src))})${format ? ` format("${format}")` : ''}`;
      });
      const fail = (status: number, message: string) => callback(loadError('font', status, message));
      const timer = setTimeout(
        () => fail(LOAD_TIMEOUT_STATUS, `load font timeout: ${name}`),
        loader.timeoutMs,
      );
      const face = new FontFace(name, sources.join(', '));
      // First of all: the page tells of a font that has loaded only if it knew it before, and labels wait for that.
      document.fonts.add(face);
      face.load().then(
        () => {
          clearTimeout(timer);
          callback(undefined, face);
        },
        (error) => {
          clearTimeout(timer);
          document.fonts.delete(face);
          fail(LOAD_ERROR_STATUS, `load font failed: ${name} ${error}`);
        },
      );
    },
  };
}
