import { loader } from '../loader';
import type { Texture } from '../render/Texture';
import { textureCache } from '../render/TextureCache';
import type { AtlasRegion, SkeletonAtlas } from './SkeletonAtlas';

interface Page {
  width: number;
  height: number;
  texture: Texture;
}

/** Pictures described in the text form that goes with skeleton files, for skeletons outside of bundles. */
export class TextAtlas implements SkeletonAtlas {
  private readonly regions = new Map<string, AtlasRegion>();

  /** `url` is the atlas file's own address, beside which its pages lie. */
  constructor(text: string, url: string) {
    let page: Page | undefined;
    let region: AtlasRegion | undefined;
    for (const line of text.split(/\r?\n/)) {
      const [, key = '', value = ''] = /^\s*([^:]+):\s*(.*?)\s*$/.exec(line) ?? [];
      const numbers = value.split(',').map(Number);
      const [first = 0, second = 0] = numbers;
      if (!line.trim()) {
        page = undefined;
        region = undefined;
      } else if (!page) page = addPage(pageAddress(line.trim(), url));
      else if (!key) {
        region = startRegion(line.trim(), page);
        this.regions.set(region.name, region);
      } else if (!region) {
        // The page's own lines; how it is filtered and repeated is the texture's matter.
        if (key === 'size') Object.assign(page, { width: first, height: second });
      } else if (key === 'rotate') region.rotate = value === 'true' || value === '90';
      else if (key === 'xy') Object.assign(region, { x: first, y: second });
      else if (key === 'size') Object.assign(region, { width: first, height: second });
      else if (key === 'orig') Object.assign(region, { originalWidth: first, originalHeight: second });
      else if (key === 'offset') Object.assign(region, { offsetX: first, offsetY: second });
    }
  }

  findRegion(name: string): AtlasRegion | undefined {
    return this.regions.get(name);
  }
}

function addPage(address: string): Page {
  const texture = textureCache.addImage(address);
  return { width: texture.pixelWidth, height: texture.pixelHeight, texture };
}

function startRegion(name: string, page: Page): AtlasRegion {
  return {
    name,
    page,
    texture: page.texture,
    rotate: false,
    x: 0,
    y: 0,
    width: 0,
    height: 0,
    originalWidth: 0,
    originalHeight: 0,
    offsetX: 0,
    offsetY: 0,
  };
}

/** Beside the atlas file, unless the page's name is an address itself. The texture cache adds the base path. */
export function pageAddress(name: string, atlasUrl: string, basePath = loader.resourcePath): string {
  if (basePath && name.startsWith(basePath)) return name.slice(basePath.length);
  const address = atlasUrl.slice(0, atlasUrl.lastIndexOf('/') + 1) + name;
  const absolute = address.lastIndexOf('http');
  return absolute < 0 ? address : address.slice(absolute);
}
