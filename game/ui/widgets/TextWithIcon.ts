/*
 * Shows a text as a row of nodes: letters, blanks and pictures that replace tokens. A new string
 * or font splits the text again and builds new pieces, which Layout then places, while a new font
 * size only changes the pieces that are there. Fitting works through that second path, so it
 * doesn't build anything. The list of pieces and the children of the layout are replaced together
 * and have to stay in step.
 */
import { type Color, Node, type Size, Sprite } from '#engine';
import { createBox, HORIZONTAL } from '../layout/fitting';
import { FONTS, type FontStyle } from '../styles/fonts';
import { defineStyles } from '../styles/styles';
import { ImageFont } from '../text/ImageFont';
import { generateImageText, generateOnlyText } from '../text/texts';
import { shrinkToFit } from './fitText';
import type { LabelTTF } from './LabelTTF';
import { Layout, type LayoutOptions } from './Layout';
import { setOffLook } from './offLook';
import {
  CURRENCY_ICONS,
  type CustomIcons,
  findCurrencyIcon,
  findIcon,
  findImage,
  ICONS,
  ICONS_BY_NAME,
  splitString,
} from './textIcons';

export interface TextWithIconOptions extends Pick<LayoutOptions, 'direction' | 'margin'> {
  font?: FontStyle;
  width?: number;
  height?: number;
  icons?: CustomIcons;
  iconScale?: number;
  /** Limits of an icon's height, as multiples of the font size. */
  iconMinHeight?: number;
  iconMaxHeight?: number;
  /** False: never glyphs from pictures. */
  imageText?: boolean;
}

interface Piece {
  kind: 'icon' | 'space' | 'text';
  node: Node;
}

const STYLE = defineStyles('TextWithIcon', { margin: 0 });
/**
 * Width of a blank as a share of the font size: 8 at size 40.
 */
const SPACE_WIDTH = 0.2;

/** A text in which short tokens such as "$$" are shown as small pictures, as high as the letters. */
export class TextWithIcon extends Layout {
  static ICONS = ICONS;
  static ICONS_BY_NAME = ICONS_BY_NAME;
  static splitString = splitString;
  static findImage = findImage;

  textOptions: TextWithIconOptions;
  fitToSize?: { width?: number; height?: number };
  customIcons: CustomIcons;
  font: FontStyle;
  fontSize: number;
  originalFontSize: number;
  originalString = '';
  private pieces: Piece[] = [];

  constructor(text: string | number, options: TextWithIconOptions = {}) {
    // The layout gets no items yet, because the fields of this class are set only after super
    // returns.
    super(null, { direction: options.direction ?? HORIZONTAL, margin: options.margin ?? STYLE.margin });
    this.textOptions = options;
    if (options.width || options.height) this.fitToSize = { width: options.width, height: options.height };
    this.customIcons = options.icons ?? {};
    this.font = options.font ?? FONTS.BUTTON_TEXT!;
    this.fontSize = this.font.size;
    this.originalFontSize = this.font.size;
    // Comes last, since building the pieces reads the font, the icons and the limits set above.
    this.setString(text);
  }

  /** Any custom icons ask for this kind of text, also an empty table. */
  static IsApplicable(text: unknown, icons?: CustomIcons | null): boolean {
    if (icons) return true;
    // Null and undefined count as an empty text, but 0 as "0".
    const string = String(text ?? '');
    const contains = (token: string) => string.includes(token);
    return Object.keys(ICONS).some(contains) || Object.keys(CURRENCY_ICONS).some(contains);
  }

  setString(text: string | number): void {
    this.originalString = String(text ?? '');
    this.updateLayout();
  }

  getString(): string {
    return this.originalString;
  }

  setFont(font: FontStyle): void {
    this.font = font;
    this.fontSize = font.size;
    this.updateLayout();
  }

  /**
   * Changes the pieces in place: icons by their scale, blanks by their width and letters by their
   * font. Nothing is split or created again.
   */
  setFontSize(size: number): void {
    this.fontSize = size;
    for (const { kind, node } of this.pieces) {
      if (kind === 'icon') node.setScale(this.iconScale(node));
      else if (kind === 'space') node.setContentSize(SPACE_WIDTH * size, 1);
      else (node as LabelTTF | ImageFont).setFontSize(size);
    }
    // Places follow from the sizes of the pieces, so the row has to be arranged anew.
    this.reshape();
  }

  getFontSize(): number {
    return this.fontSize;
  }

  fitTo(width?: number, height?: number): void {
    this.fitToSize = { width, height };
    // Starts from the original size and not from the last fitted one, so a shorter text can grow
    // back.
    this.setFontSize(this.originalFontSize);
    shrinkToFit(this, width, height);
  }

  override setOptions(options: TextWithIconOptions): void {
    // Must be set before updateLayout, because the new pieces read their icon limits and imageText
    // from it.
    this.textOptions = options;
    super.setOptions({ direction: options.direction ?? HORIZONTAL, margin: options.margin ?? STYLE.margin });
    this.updateLayout();
  }

  getItems(): Node[] {
    return this.pieces.map(({ node }) => node);
  }

  enable(): void {
    for (const { node } of this.pieces) setOffLook(node, false);
  }

  disable(textColor?: Color): void {
    for (const { node } of this.pieces) setOffLook(node, true, textColor);
  }

  /** Size of the pieces as one row, whatever the direction. */
  measure(): Size {
    const size = { width: STYLE.margin * Math.max(0, this.pieces.length - 1), height: 0 };
    for (const { node } of this.pieces) {
      // The scale counts because icons are resized by it: a picture 80 high at scale 0.5 adds 40
      // to the comparison of heights. Letters change their own size instead.
      size.width += node.width * node.scaleX;
      size.height = Math.max(size.height, node.height * node.scaleY);
    }
    return size;
  }

  private updateLayout(): void {
    const tokens = [...Object.keys(ICONS), ...Object.keys(CURRENCY_ICONS), ...Object.keys(this.customIcons)];
    const isToken = new Set(tokens);
    this.pieces = splitString(this.originalString, tokens).map((piece) => {
      // Only a piece that equals a token as a whole becomes an icon.
      if (isToken.has(piece)) return this.createIcon(piece);
      return piece === ' ' ? this.createSpace() : this.createText(piece);
    });
    this.setItems(this.getItems());
    // A new text has to be fitted again. fitTo goes through setFontSize and never back here, so
    // this doesn't loop.
    if (this.fitToSize) this.fitTo(this.fitToSize.width, this.fitToSize.height);
  }

  private createIcon(token: string): Piece {
    // The caller's icons win over currency icons, and those over the general ones, so a custom
    // table can replace a built-in token.
    const image = this.customIcons[token] ?? findCurrencyIcon(token) ?? findIcon(token, this.fontSize);
    // The caller's own node must outlive the old text.
    if (image instanceof Node) image.removeTemporarily(false);
    // A token whose pictures are not loaded takes no room.
    const node = image instanceof Node ? image : image ? new Sprite(image) : new Node();
    // The picture keeps its own size; only the scale brings it to the height of the letters.
    node.setScale(this.iconScale(node));
    return { kind: 'icon', node };
  }

  private createSpace(): Piece {
    // A height of 1 keeps the blank from making the row higher.
    return { kind: 'space', node: createBox(SPACE_WIDTH * this.fontSize, 1) };
  }

  private createText(text: string): Piece {
    const { font } = this;
    // Glyphs from pictures need both the caller's consent, given unless imageText is false, and a
    // font that can show this text.
    const asImage = this.textOptions.imageText !== false && ImageFont.IsApplicable(font, text);
    const node = asImage ? generateImageText(text, font) : generateOnlyText(text, font);
    // The current size can differ from that of the font style after setFontSize or fitting.
    node.setFontSize(this.fontSize);
    return { kind: 'text', node };
  }

  /**
   * A fixed iconScale wins over the limits, and 0 counts as not given. Otherwise the height is
   * brought between lowest and highest. At font size 40 without limits both are 40, so a picture
   * 20 high is scaled by 2 and one 80 high by 0.5. With iconMaxHeight 1.5 the upper limit is 60:
   * 80 gives 0.75, and 50 stays as it is.
   */
  private iconScale({ height }: Node): number {
    const { iconScale, iconMinHeight, iconMaxHeight } = this.textOptions;
    if (iconScale) return iconScale;
    // An empty node, as for a token without a picture, has no height to divide by.
    if (!height) return 1;
    const lowest = this.fontSize * (iconMinHeight || 1);
    const highest = this.fontSize * (iconMaxHeight || 1);
    if (height < lowest) return lowest / height;
    return height > highest ? highest / height : 1;
  }
}
