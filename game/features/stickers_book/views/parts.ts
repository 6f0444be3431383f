import {
  type Action,
  CallFunc,
  DelayTime,
  type FrameHandle,
  type Node,
  Sequence,
  Sprite,
  TEXT_ALIGNMENT_CENTER,
} from '#engine';
import { Messages } from '../../../bundles/Messages';
import { addEntries } from '../../../core/addEntry';
import { createScale9Sprite, Scale9Rect } from '../../../ui/images';
import { createBox } from '../../../ui/layout/fitting';
import { COLORS } from '../../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../../ui/styles/fonts';
import { generateOnlyText } from '../../../ui/text/texts';
import type { LabelTTF } from '../../../ui/widgets/LabelTTF';

/** What the windows of the book are put together from. */

declare module '../../../ui/styles/fonts' {
  interface Fonts {
    STICKERS_BOOK_WHITE_FONT: FontStyle;
    STICKERS_COLLECTION_UNAVAILABLE_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  STICKERS_BOOK_WHITE_FONT: { size: 40, color: COLORS.WHITE },
  STICKERS_COLLECTION_UNAVAILABLE_TEXT: { size: 28, color: COLORS.COLOR_WINDOW_TEXT },
});

// On this skin's pale cards and paper.
Object.assign(FONTS, {
  COLLECTION_WINDOW_TEXT: { size: 30, color: COLORS.COLOR_BROWN },
  COLLECTION_BADGE_TEXT: { size: 35, color: COLORS.WHITE },
  STICKERS_AVAILABLE_TEXT: { size: 40, color: COLORS.COLOR_BROWN },
});

/** Fades with all that is in it. */
export function createFadingBox(width: number, height: number): Node {
  const box = createBox(width, height);
  box.cascadeOpacityEnabled = true;
  return box;
}

/** Adds the node with its middle so far from the parent's middle. */
export function put<T extends Node>(parent: Node, node: T, dx = 0, dy = 0, zOrder = 0): T {
  node.setPosition(parent.width / 2 + dx, parent.height / 2 + dy);
  parent.addChild(node, zOrder);
  return node;
}

export function createPanel(frame: FrameHandle, width: number, height: number): Node {
  const panel = createScale9Sprite(frame, Scale9Rect.TwoPixelXY);
  panel.setContentSize(width, height);
  return panel;
}

export interface NameBox {
  width: number;
  height: number;
  /** Font size from which on a long name gets narrower letters in place of smaller ones. */
  smallest: number;
}

/** A name in a small box: a long one takes two lines where it has to shrink less that way. */
export function createName(key: string, font: FontStyle, { width, height, smallest }: NameBox): LabelTTF {
  const label = generateOnlyText(Messages.get(key), font);
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  const twoLinesScale = Math.min(1, height / (2 * label.height));
  label.splitInHalf(width / twoLinesScale);
  label.fitTo(width, height);
  if (label.getFontSize() < smallest) {
    label.setFontSize(smallest);
    label.scaleX = Math.min(1, width / label.width);
  }
  return label;
}

export function writeOnBadge(
  badge: Node,
  { textWidth, rotation }: { textWidth: number; rotation: number },
): void {
  const text = generateOnlyText(Messages.get('Attention.Text'), FONTS.COLLECTION_BADGE_TEXT);
  text.fitTo(textWidth);
  put(badge, text, 0, 2);
  badge.setRotation(rotation);
}

const BILLET = { height: 56, overlap: 26 };

/** A picture with a dark plate to its right, on which the text stands. */
export function fillCounter(
  counter: Node,
  icon: FrameHandle,
  billet: FrameHandle,
  text: Node,
  width: number,
) {
  const image = new Sprite(icon);
  counter.setAnchorPoint(0.5, 0.5);
  counter.setContentSize(image.width + width - BILLET.overlap, image.height);
  const plateX = (counter.width - width) / 2;
  put(counter, createPanel(billet, width, BILLET.height), plateX);
  put(counter, text, plateX + BILLET.overlap / 4, 1);
  return put(counter, image, (image.width - counter.width) / 2, 0, 1);
}

export function after(seconds: number, callback: () => void): Action {
  return new Sequence(new DelayTime(seconds), new CallFunc(() => callback()));
}
