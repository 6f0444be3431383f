import { DrawNode, Node, type Point, type Slot, type SlotData, Sprite } from '#engine';
import { clamp } from '#game';
import type { ImageRow } from './ImageRow';
import { COLORS } from './panelParts';
import type { ScalePreview } from './ScalePreview';
import { getCorners } from './scales';

const DASH_PERIOD = 12;
const MOST_DASHES = 20;

const between = (from: Point, to: Point, share: number) => ({
  x: from.x + (to.x - from.x) * share,
  y: from.y + (to.y - from.y) * share,
});

function turn({ x, y }: Point, radians: number, around: Point): Point {
  const [cosine, sine] = [Math.cos(radians), Math.sin(radians)];
  return { x: around.x + x * cosine - y * sine, y: around.y + x * sine + y * cosine };
}

/** On the preview: a picture at its own size (blue) against the size at which it is drawn (red dashes). */
export class ImageOutline extends Node {
  private readonly lines = new DrawNode();
  private readonly onThumbnail = new DrawNode();
  private readonly copies = new Map<SlotData, Sprite>();

  /** A pinned one also lays the picture itself over the skeleton. */
  constructor(
    private readonly preview: ScalePreview,
    readonly row: ImageRow,
    isPinned: boolean,
  ) {
    super();
    const { frame } = row;
    const { width, height } = frame.originalSize;
    this.drawReferenceOutline(
      this.onThumbnail,
      { x: width / 2 + frame.offset.x, y: height / 2 + frame.offset.y },
      0,
    );
    row.thumbnail.addChild(this.onThumbnail, 1);
    this.addChild(this.lines, 1);
    for (const slot of isPinned ? row.entry.attachments.keys() : []) {
      const copy = new Sprite(frame);
      this.copies.set(slot, copy);
      this.addChild(copy);
    }
    preview.addChild(this, 1);
  }

  detachOutline(): void {
    this.onThumbnail.removeFromParent();
    this.removeFromParent();
  }

  updateOutline(shown: readonly Slot[]): void {
    this.lines.clear();
    for (const copy of this.copies.values()) copy.setVisible(false);
    for (const slot of shown) this.drawSlot(slot);
  }

  private drawSlot(slot: Slot): void {
    const corners = getCorners(slot, this.preview.skeleton.getNodeToParentTransform());
    const [origin, top, opposite, right] = corners;
    const cross = (right.x - origin.x) * (top.y - origin.y) - (right.y - origin.y) * (top.x - origin.x);
    if (!cross || !Number.isFinite(cross)) return;
    const centre = between(origin, opposite, 0.5);
    const radians = Math.atan2(right.y - origin.y, right.x - origin.x);
    this.drawReferenceOutline(this.lines, centre, radians);
    this.drawAttachmentOutline(corners);
    const copy = this.copies.get(slot.data);
    if (!copy) return;
    const side = Math.sign(cross);
    const { offset } = this.row.frame;
    copy.setVisible(true);
    copy.setScale(1, side);
    copy.setRotation((-radians * 180) / Math.PI);
    // The quad is the trimmed picture; a sprite stands on the middle of the whole one.
    copy.setPosition(turn({ x: -offset.x, y: -offset.y * side }, radians, centre));
  }

  private drawReferenceOutline(node: DrawNode, centre: Point, radians: number): void {
    const { width, height } = this.row.frame.rect;
    const [x, y] = [width / 2, height / 2];
    const corners = [
      { x: -x, y: -y },
      { x: -x, y },
      { x, y },
      { x, y: -y },
    ];
    node.drawPoly(
      corners.map((corner) => turn(corner, radians, centre)),
      null,
      3,
      COLORS.COLOR_BLUE,
    );
  }

  private drawAttachmentOutline(corners: readonly Point[]): void {
    for (const [index, from] of corners.entries()) {
      const to = corners[(index + 1) % corners.length]!;
      const dashes = clamp(
        Math.round(Math.hypot(to.x - from.x, to.y - from.y) / DASH_PERIOD),
        1,
        MOST_DASHES,
      );
      for (let dash = 0; dash < dashes; dash++) {
        const [start, end] = [between(from, to, dash / dashes), between(from, to, (dash + 0.5) / dashes)];
        this.lines.drawSegment(start, end, 1.5, COLORS.COLOR_RED);
      }
    }
  }
}
