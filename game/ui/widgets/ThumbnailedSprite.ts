import { Node, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
import { throwAsync } from '../../core/errors';
import { vandrel } from '../../vandrel';

/** Shows a small version of a picture, as large as the picture, until the picture itself has come. */
export class ThumbnailedSprite extends Node {
  originalFrame: VirtualUrl;
  thumbnail?: Sprite;
  image?: Sprite;
  options: { deferred?: boolean };
  loading = false;

  /** A deferred one waits for `load`. */
  constructor(image: VirtualUrl, options: { deferred?: boolean } = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.originalFrame = image;
    this.options = options;
    const frame = bundles[image.bundleName]?.frames[`${image.key}_thumb`];
    if (!frame) throwAsync(`no thumbnail for resource ${image}`);
    const thumbnail = new Sprite(frame);
    this.thumbnail = thumbnail;
    this.addChild(thumbnail);
    const size = image.getDimensions();
    if (!size) throwAsync(`no dimensions for resource ${image}`);
    const { width, height } = size ?? thumbnail;
    this.setContentSize(width, height);
    thumbnail.setPosition(width / 2, height / 2);
    // A missing one has no size.
    thumbnail.setScale(width / (thumbnail.width || width) || 1, height / (thumbnail.height || height) || 1);
    if (!options.deferred) this.load();
  }

  load(): void {
    if (this.loading) return;
    this.loading = true;
    // Not `createListener`: the picture may well come before the node is on stage.
    let isGone = false;
    this.addCleaner(() => {
      isGone = true;
    });
    vandrel.bundleLoader.loadLazyResource(this.originalFrame, () => {
      if (!isGone) this.onOriginalLoaded();
    });
  }

  onOriginalLoaded(): void {
    this.thumbnail?.removeFromParent();
    this.thumbnail = undefined;
    const image = new Sprite(textureCache.get(this.originalFrame.getUrl() as string));
    this.image = image;
    this.addChild(image);
    this.setContentSize(image.width, image.height);
    image.setPosition(image.width / 2, image.height / 2);
  }

  override cleanup(): void {
    super.cleanup();
    if (this.loading) vandrel.bundleLoader.deleteLazyResource(this.originalFrame);
    this.loading = false;
  }
}
