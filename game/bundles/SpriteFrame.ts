import type {
  FrameHandle,
  Node,
  Point,
  Rect,
  Size,
  SpriteFrame as SpriteFrameRecord,
  Texture,
} from '#engine';
import type { Bundle } from './Bundle';
import type { FrameData } from './BundleUtils';
import type { FrameItem } from './manifest';
import { uprightCopy } from './uprightCopy';
import { VirtualResource } from './VirtualResource';

/** A picture of an atlas, or a whole picture. */
export class SpriteFrame extends VirtualResource implements FrameHandle {
  /** Name of the picture in the bundle's atlas. */
  name?: string;
  fromSource = false;
  url?: string;
  private record?: SpriteFrameRecord;

  constructor(bundleName?: string, key?: string, item: FrameItem = '') {
    super(bundleName, key);
    if (typeof item === 'string') this.name = item;
    else {
      this.fromSource = true;
      this.url = item.url;
    }
  }

  protected tableOf(bundle: Bundle): Record<string, VirtualResource> {
    return bundle.frames;
  }

  get _texture(): Texture | undefined {
    return this.record?.texture;
  }
  get _rect(): Rect | undefined {
    return this.record?.rect;
  }
  get _rotated(): boolean {
    return Boolean(this.record?.rotated);
  }
  get _offset(): Point | undefined {
    return this.record?.offset;
  }
  get _originalSize(): Size | undefined {
    return this.record?.originalSize;
  }
  get _textureLoaded(): boolean {
    return this.record !== undefined;
  }

  getTexture(): Texture | undefined {
    return this._texture;
  }
  getRect(): Rect | undefined {
    return this._rect;
  }
  isRotated(): boolean {
    return this._rotated;
  }
  getOffset(): Point | undefined {
    return this._offset;
  }
  getOriginalSize(): Size | undefined {
    return this._originalSize;
  }
  textureLoaded(): boolean {
    return this._textureLoaded;
  }

  /** What the engine draws for this handle on the given node: nothing while no bundle with the picture is loaded. */
  getSpriteFrame(node?: Node): SpriteFrameRecord | undefined {
    if (!this.bundle?.virtual) return this.record;
    const preferred = node?.getPreferredBundles() || [];
    return this.resolve(node?._bundleName ? [node._bundleName, ...preferred] : preferred)?.record;
  }

  setFrameData({ texture, rect, rotated = false, offset, size }: Partial<FrameData> & { rect: Rect }): void {
    this.record = uprightCopy({
      texture: texture!,
      rect: { ...rect },
      rotated,
      offset: offset ?? { x: 0, y: 0 },
      originalSize: size ?? { width: 0, height: 0 },
      bundleName: this.bundleName || undefined,
    });
  }

  override onUnload(): void {
    this.record = undefined;
  }

  override getUrl(): string | undefined {
    return this.fromSource ? this.url : undefined;
  }

  save(): FrameItem | undefined {
    return this.fromSource ? { fromSource: true, url: this.url! } : this.name;
  }
}
