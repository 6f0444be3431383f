import { type Action, type Color, Label, Node, type Size, Sprite } from '#engine';
import { throwAsync } from '../../core/errors';
import { StandartAnimations } from '../../media/StandartAnimations';
import { COLORS } from '../styles/colors';
import type { FontStyle } from '../styles/fonts';
import { getFontSizeThreshold, shrinkToFit } from '../widgets/fitText';
import { isDigit, startsDigitGroup } from './digitGroups';
import { getFontName } from './getFontName';
import {
  chooseFont,
  type FontRecord,
  findGlyph,
  hasGlyphs,
  IMAGE_FONT_STYLE,
  LETTERS_MAP,
  listFamily,
  listFonts,
} from './imageFonts';

export interface ImageFontParams {
  /** Changing numbers then don't push what stands beside them. */
  fixedNumberWidth?: boolean;
  /** No gap for thousands: the number is a name, not an amount. */
  noGroups?: boolean;
}

type Text = string | number | null | undefined;

function toText(text: Text): string {
  return typeof text === 'number' ? String(text) : text || '';
}

export interface IntertypeText {
  textObj: { setString(text: string | number): void };
  string: string | number;
  font: FontStyle;
  /** Makes the other kind of text and puts it in the old one's place. */
  recreateFunc: (text: string | number) => void;
}

/** Numbers in drawn digits. It stands, fits and takes colours as a label in the same style would. */
export class ImageFont extends Node {
  static readonly LETTERS_MAP = LETTERS_MAP;
  static readonly listFonts = listFonts;
  static readonly getFontSizeThreshold = getFontSizeThreshold;

  /** Whether some loaded font of the style's family has a glyph for every character. */
  static IsApplicable(font: FontStyle, text: Text): boolean {
    const letters = toText(text);
    const family = listFamily(font);
    return letters ? family.some((record) => hasGlyphs(record, letters)) : family.length > 0;
  }

  /** For texts that change between words and numbers. */
  static intertypeSetString({ textObj, string, font, recreateFunc }: IntertypeText): void {
    if (textObj instanceof ImageFont === ImageFont.IsApplicable(font, string)) textObj.setString(string);
    else recreateFunc(string);
  }

  readonly letters = new Node();
  font!: FontStyle;
  baseFont!: FontRecord;
  strokeSize = 0;
  /** Height of the shadow below the letters, or above them. */
  shadowHeight = 0;
  originalString: Text;
  string = '';
  dimensions: Size = { width: 0, height: 0 };
  private fontSize = 0;
  private initialFontSize = 0;
  private isCleaned = false;

  constructor(
    text: Text,
    font: FontStyle,
    readonly params: ImageFontParams = {},
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.addChild(this.letters);
    for (const node of [this, this.letters]) {
      node.cascadeColorEnabled = true;
      node.cascadeOpacityEnabled = true;
    }
    this.addCleaner(() => {
      this.isCleaned = true;
    });
    this.originalString = text;
    this.string = toText(text);
    this.setFont(font);
  }

  setFont(font: FontStyle): void {
    this.font = font;
    this.baseFont = chooseFont(font, this.string);
    this.strokeSize = font.stroke?.size ?? 0;
    this.shadowHeight = Math.abs(font.shadow?.direction.height ?? 0);
    this.fontSize = font.size;
    this.initialFontSize = font.size;
    this.setString(this.originalString);
  }

  setString(text: Text): void {
    if (this.isCleaned) return;
    this.originalString = text;
    this.string = toText(text);
    // The new text may have a sign that only another size has.
    if (!hasGlyphs(this.baseFont, this.string)) this.baseFont = chooseFont(this.font, this.string);
    this.showLetters();
    this.setFontSize(this.fontSize);
    const { width, height } = this.dimensions;
    if (width || height) this.fitTo(width, height);
  }

  getString(): string {
    return this.string;
  }

  private showLetters(): void {
    const { letters, string, baseFont, params } = this;
    // A timer changes its digits each second and keeps their number. A sign without a glyph must not show the old one.
    const canReuse = letters.children.length === string.length && hasGlyphs(baseFont, string);
    if (!canReuse) letters.removeAllChildren();
    const thousandsOffset =
      (IMAGE_FONT_STYLE.thousandsOffset * baseFont.size) / IMAGE_FONT_STYLE.thousandsFontSize;
    let width = 0;
    let height = 0;
    for (let index = 0; index < string.length; index++) {
      if (!params.noGroups && startsDigitGroup(string, index)) width += thousandsOffset;
      const sprite = this.createLetter(index);
      const gap = index ? baseFont.lettersOffset : 0;
      const advance = this.getAdvance(sprite, index);
      sprite.setPosition(width + advance / 2 + gap, 0);
      sprite.setColor(this.font.color ?? COLORS.WHITE!);
      width += advance + gap;
      height = Math.max(height, sprite.height);
    }
    letters.setContentSize(width, height);
  }

  /** The sprite in that place, with its new glyph. */
  private createLetter(index: number): Sprite {
    const letter = this.string[index]!;
    const frame = findGlyph(this.baseFont, letter);
    if (!frame) throwAsync(`No image for letter: ${letter} ${this.baseFont.bundle} ${this.baseFont.name}`);
    let sprite = this.letters.children[index] as Sprite | undefined;
    if (sprite && frame) sprite.setSpriteFrame(frame);
    if (!sprite) {
      sprite = new Sprite(frame);
      sprite.setAnchorPoint(0.5, 0);
      this.letters.addChild(sprite);
    }
    return sprite;
  }

  private getAdvance(sprite: Sprite, index: number): number {
    const { baseFont, params } = this;
    if (!params.fixedNumberWidth || !isDigit(this.string, index)) return even(sprite.width);
    baseFont.zeroLetterWidth ??= even(new Sprite(findGlyph(baseFont, '0')).width);
    return baseFont.zeroLetterWidth;
  }

  setFontSize(size: number): void {
    this.fontSize = size;
    const { letters, baseFont, strokeSize, shadowHeight } = this;
    const scale = size / baseFont.size;
    letters.setScale(scale);
    // The same box as a label has, so that both stand on one line.
    const { ascent, descent } = Label.__getFontProperties(getFontName(this.font.font), size);
    const edge = strokeSize + shadowHeight;
    letters.setPosition(0, descent - Math.ceil(size * baseFont.descent) + edge);
    this.setContentSize(letters.width * scale, ascent + descent + 2 * edge);
  }

  getFontSize(): number {
    return Math.floor(this.fontSize);
  }

  setDimensions(width: number | Partial<Size> = 0, height = 0): void {
    const size = typeof width === 'object' ? width : { width, height };
    const dimensions = { width: Math.max(0, size.width || 0), height: Math.max(0, size.height || 0) };
    if (dimensions.width === this.dimensions.width && dimensions.height === this.dimensions.height) return;
    this.dimensions = dimensions;
    this.fitTo(dimensions.width, dimensions.height);
  }

  getDimensions(): Size {
    return { ...this.dimensions };
  }

  /** Makes the text smaller until it fits; 0 is no limit. */
  fitTo(width?: number, height?: number): void {
    this.setFontSize(this.initialFontSize);
    shrinkToFit(this, width, height);
  }

  measure(): Size {
    return this.getContentSize();
  }

  setLetterColor(index: number, color: Color): void {
    this.letters.children[index]?.setColor(color);
  }

  countToAnimation(duration: number, value: number): Action {
    return this.runAction(StandartAnimations.countTo(this, value, { duration }));
  }

  /** Taken so that callers can treat it as a label. */
  setHorizontalAlignment(_alignment: number): void {}
  setVerticalAlignment(_alignment: number): void {}
}

function even(width: number): number {
  return 2 * Math.round(width / 2);
}
