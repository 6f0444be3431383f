import { type FrameHandle, Node, Sprite } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Spine } from '../../../media/Spine';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import type { Sticker } from '../Sticker';
import { createName, put, writeOnBadge } from './parts';

/** From the middle of the card. */
const STYLE = defineStyles('StickerView', {
  image: { dy: 28 },
  /** 1 lays it over the picture. */
  frame: { zOrder: 0 },
  title: { width: 168, height: 66, smallest: 27, dy: -72, closedDy: 0 },
  /** A missing sticker does not tell its name. */
  hideLocked: true,
  badge: { dx: 50, dy: 98, textWidth: 100, rotation: 18 },
});

export interface StickerViewOptions {
  /** Follows its sticker. */
  withUpdate?: boolean;
  /** Marks a new one. */
  badge?: boolean;
  /** In place of an open sticker's own. */
  picture?: FrameHandle;
}

/** A card in a pearl or gold frame, or the hollow that waits for it. Needs "sticker" and its collection's bundle. */
export class StickerView extends Node {
  badge?: Node;
  private parts: Node[] = [];
  private isShownOpen?: boolean;

  constructor(
    readonly sticker: Sticker,
    readonly options: StickerViewOptions = {},
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.update();
    if (options.withUpdate) sticker.on('update', () => this.update(), this);
  }

  override update(): void {
    if (this.isShownOpen !== this.sticker.isOpen()) this.createParts();
    if (!this.options.badge) return;
    if (this.sticker.hasAttention()) this.createBadge();
    else this.removeBadge();
  }

  private createParts(): void {
    const { sticker } = this;
    const { gold_frame_json, silver_frame_json, gray_frame_json } = bundles.sticker!.jsons;
    for (const part of this.parts) part.removeFromParent();
    this.isShownOpen = sticker.isOpen();
    const opened = sticker.isRare() ? gold_frame_json : silver_frame_json;
    const frame = new Spine((this.isShownOpen ? opened : gray_frame_json)!);
    frame.setAnimation(0, 'animation', sticker.isRare() && this.isShownOpen);
    this.setContentSize(frame.width, frame.height);
    this.parts = [put(this, frame, 0, 0, STYLE.frame.zOrder)];
    const picture = this.options.picture ?? sticker.image;
    if (this.isShownOpen) this.parts.push(put(this, new Sprite(picture), 0, STYLE.image.dy));
    if (this.isShownOpen || !STYLE.hideLocked) {
      const { dy, closedDy, ...box } = STYLE.title;
      const title = createName(sticker.title, FONTS.COLLECTION_WINDOW_TEXT, box);
      this.parts.push(put(this, title, 0, this.isShownOpen ? dy : closedDy, 2));
    }
    this.setCascadeOpacityEnabledRecursively();
  }

  createBadge(): Node {
    if (this.badge) return this.badge;
    const { dx, dy, ...writing } = STYLE.badge;
    this.badge = put(this, new Sprite(bundles.sticker!.frames.sticker_badge_png), dx, dy, 3);
    writeOnBadge(this.badge, writing);
    return this.badge;
  }

  removeBadge(): void {
    this.badge?.removeFromParent();
    this.badge = undefined;
  }
}
