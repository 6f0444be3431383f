import { color, Node, type SkeletonPose, type Slot, Sprite, type SpriteFrame } from '#engine';
import { Layout, UI } from '#game';
import { getSeverityColor, type PreviewEntry } from './analysis';
import { FileLink } from './FileLink';
import {
  ACCENT,
  arrangeIn,
  Box,
  COLORS,
  column,
  createStrokes,
  createText,
  flush,
  row,
  S,
} from './panelParts';
import { getScaleSeverity, isSlotVisible, type Severity } from './scales';

const VALUE_GROUND = color(22, 22, 22);

function createValue(text: string, severity: Severity): Node {
  const label = createText(text, getSeverityColor(severity) ?? COLORS.WHITE);
  return new Box(label.width + S / 4, label.height, VALUE_GROUND, label);
}

function createRangeRow(name: string, min: number, max: number): Layout {
  const text = [...new Set([min.toFixed(3), max.toFixed(3)])].join(' – ');
  return row(flush([createText(name), createValue(text, getScaleSeverity(min, max))]), S / 4);
}

function createPinnedBadge(): Node {
  const text = createText('Pinned', ACCENT);
  const middle = text.height / 2;
  const point = (x: number, y: number) => ({ x, y: middle + y });
  const pin = createStrokes([[point(9, -2), point(9, -10)]], 1.25, ACCENT);
  pin.drawPoly([point(9, 10), point(15, 4), point(9, -2), point(3, 4)], ACCENT, 0, ACCENT);
  pin.setAnchorPoint(0.5, 0.5);
  pin.setContentSize(18, text.height);
  return row([pin, text], S / 4);
}

/** The fixed scales of a picture: a line for each that is to be seen now. */
class ScaleTable extends Node {
  private readonly header = ['scaleX', 'scaleY'].map((text) => createText(text));
  private readonly hidden = createText('Currently hidden');
  private readonly lines = new Map<string, Node[]>();
  private readonly lineHeight = this.hidden.height + S / 8;

  constructor(pairs: PreviewEntry['pairs']) {
    super();
    for (const [key, pair] of pairs) {
      this.lines.set(
        key,
        pair.map((value) => createValue(value, getScaleSeverity(Number(value), 1))),
      );
    }
    for (const cell of flush([this.hidden, ...this.header, ...[...this.lines.values()].flat()]))
      this.addChild(cell);
    // With room for all of them, so that the list stands still while the skeleton moves.
    this.setContentSize(0, (pairs.size + 1) * this.lineHeight);
  }

  show(keys: ReadonlySet<string | undefined>): void {
    const shown = [...this.lines].filter(([key]) => keys.has(key)).map(([, cells]) => cells);
    const lines = shown.length ? [this.header, ...shown] : [[this.hidden]];
    for (const cell of this.children) cell.setVisible(lines.some((cells) => cells.includes(cell)));
    for (const [line, cells] of lines.entries()) {
      for (const [index, cell] of cells.entries()) {
        cell.setPosition((index * this.width) / 2, this.height - line * this.lineHeight);
      }
    }
  }
}

function createScaleTable({ pairs }: PreviewEntry): ScaleTable | undefined {
  return pairs.size ? new ScaleTable(pairs) : undefined;
}

/** One picture that is drawn at another size than its own. */
export class ImageRow extends Layout {
  readonly thumbnail: Box;
  readonly pinnedBadge = createPinnedBadge();
  private readonly thumbnailColumn = new Node();
  private readonly title = new Node();
  private readonly fileName: UI.LabelTTF;
  /** Absent for the tools' own pictures, and where the build names no files. */
  readonly link?: FileLink;
  private readonly table?: ScaleTable;
  private readonly ranges: Layout[];
  private readonly information: Layout;

  constructor(
    readonly entry: PreviewEntry,
    readonly frame: SpriteFrame,
  ) {
    super(null, { direction: UI.HORIZONTAL, margin: S / 2 });
    const { image, range } = entry;
    const { width, height } = frame.originalSize;
    this.thumbnail = new Box(width, height, COLORS.COLOR_DARK_GRAY, new Sprite(frame));
    this.thumbnail.name = 'thumbnail';
    this.thumbnailColumn.addChild(this.thumbnail);
    this.fileName = createText(image.name);
    this.fileName.setAnchorPoint(0, 1);
    if (image.path && !image.path.includes('dev_resources')) {
      this.link = new FileLink(this.fileName, image.path);
      this.title.addChild(this.link.line);
    }
    this.pinnedBadge.setAnchorPoint(1, 1);
    this.pinnedBadge.setVisible(false);
    this.title.addChild(this.fileName);
    this.title.addChild(this.pinnedBadge);
    this.table = createScaleTable(entry);
    const axes = range ? (['x', 'y'] as const) : [];
    this.ranges = axes.map((axis) =>
      createRangeRow(`scale${axis.toUpperCase()}`, range!.min[axis], range!.max[axis]),
    );
    const parts = [this.title, this.table, range && createText('Animated'), ...this.ranges];
    this.information = column(flush(parts.filter((part) => part !== undefined)), S / 8);
    this.setItems(flush([this.thumbnailColumn, this.information]));
  }

  fitWidth(thumbnailWidth: number, scale: number, width: number): void {
    const { thumbnail, thumbnailColumn, title, fileName, link, pinnedBadge, table } = this;
    thumbnail.setScale(scale);
    thumbnailColumn.setContentSize(thumbnailWidth, thumbnail.height * scale);
    thumbnail.setPosition(thumbnailWidth / 2, thumbnailColumn.height / 2);
    // Where the name would reach the badge, the badge has a line of its own above it.
    fileName.setDimensions(0, 0);
    const isBeside = fileName.width + S / 4 + pinnedBadge.width <= width;
    if (fileName.width > width) fileName.setDimensions(width, 0);
    link?.fitWidth(fileName.width);
    title.setContentSize(width, fileName.height + (isBeside ? 0 : pinnedBadge.height));
    fileName.setPosition(0, fileName.height);
    pinnedBadge.setPosition(width, title.height);
    table?.setContentSize(width, table.height);
    for (const range of this.ranges) arrangeIn(range, width, S / 4, S / 8);
    this.information.reshape();
    this.reshape();
  }

  /** The slots that show the picture in this pose. */
  listShown(pose: SkeletonPose): Slot[] {
    const { attachments } = this.entry;
    return pose.slots.filter(
      (slot) => isSlotVisible(slot) && attachments.get(slot.data)?.has(slot.attachment!),
    );
  }

  showPose(pose: SkeletonPose): void {
    const { attachments } = this.entry;
    this.table?.show(
      new Set(this.listShown(pose).map((slot) => attachments.get(slot.data)!.get(slot.attachment!))),
    );
  }
}
