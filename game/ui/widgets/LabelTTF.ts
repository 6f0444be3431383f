import { CallFunc, type Color, DelayTime, Label, Sequence, type Size, TEXT_ALIGNMENT_RIGHT } from '#engine';
import { vandrel } from '../../vandrel';
import { COLORS } from '../styles/colors';
import type { FontStyle } from '../styles/fonts';
import { defineUiStyles, styles } from '../styles/styles';
import { getFontSizeThreshold, shrinkToFit } from './fitText';
import { freezeLines, TypeText } from './typing';

export interface TypingOptions {
  /** Seconds for each letter. */
  speed?: number;
  /** Seconds before the first one. */
  delay?: number;
  /** Letters that are there at once. */
  startFrom?: number;
  /** Gets true when the text was shown at once. */
  callback?: (finishedEarly?: boolean) => void;
}

const STYLE = defineUiStyles('TTFText', { wrapWidth: 1300 });
const LANGUAGES_OF_SCALED_GLYPHS = ['ja', 'zh', 'ko'];
/** A last line of so few letters under one of so many looks forgotten. */
const LONELY_LETTERS = 2;
const LONG_LINE = 10;

/** Every text that is drawn with a typeface. */
export class LabelTTF extends Label {
  _fontScale = 1;
  /** From which fitting starts. */
  _originalFontSize = 0;
  fitToSize?: { width?: number; height?: number };
  _doNotAttachLastLine = false;
  _byLetterAnimationRunning = false;
  _byLetterAnimationDone?: (finishedEarly?: boolean) => void;

  /** Starts empty: a text is given once the font is. */
  constructor(_text?: string, fontName?: string, wrapWidth?: number) {
    super('', { fontName });
    const { language } = vandrel.settings;
    if (language === 'ar') {
      this._isRTL = true;
      this.setHorizontalAlignment(TEXT_ALIGNMENT_RIGHT);
    }
    if (LANGUAGES_OF_SCALED_GLYPHS.includes(language)) {
      this._fontScale = (styles.UI.glyphScale as { scale?: number } | undefined)?.scale ?? 1;
    }
    this.setWrapWidth(wrapWidth);
  }

  // The text

  override setString(text?: string | number | null | false): void {
    this.setPlainString(typeof text === 'number' ? String(text) : text ? String(text) : '');
    if (this.fitToSize) this.fit();
  }

  /** Without fitting. */
  setPlainString(text: string): void {
    super.setString(text);
  }

  /** Where lines wrap when the label has no dimensions; 0 or nothing: at the width of the style. */
  setWrapWidth(width?: number): void {
    const wrapWidth = Math.min(width && width > 0 ? width : STYLE.wrapWidth, this.maxWidth);
    if (wrapWidth === this._wrapWidth) return;
    this._wrapWidth = wrapWidth;
    this.layOutAgain();
  }

  /** The size, colour, stroke and shadow of the style; the typeface stays. */
  setFont({ size, color, stroke, shadow, lineHeight }: FontStyle): void {
    this.setFontFillColor(color ?? COLORS.WHITE!);
    this.setFontSize(size);
    this._originalFontSize = size;
    if (shadow) {
      const { width, height } = shadow.direction;
      this.enableShadow(shadow.color, { x: width, y: height }, shadow.blur);
    } else this.disableShadow();
    if (stroke) this.enableStroke(stroke.color, stroke.size);
    else this.disableStroke();
    if (lineHeight) this.setLineHeight(lineHeight);
  }

  override setFontSize(size: number): void {
    super.setFontSize(this._fontScale === 1 ? size : Math.round(size * this._fontScale));
  }

  override getFontSize(): number {
    const size = super.getFontSize();
    return this._fontScale === 1 ? size : Math.round(size / this._fontScale);
  }

  override enableStroke(color: Color, size: number): void {
    this._strokeOpacity = (color.a ?? 255) / 255;
    super.enableStroke(color, size);
  }

  /** A hidden stroke keeps its room, so that nothing moves. */
  setStrokeVisible(visible: boolean): void {
    if (!this.stroke) return;
    this._strokeOpacity = visible ? (this.stroke.color.a ?? 255) / 255 : 0;
    this._setColorsString();
  }

  override get maxWidth(): number {
    // Without a GPU nothing else limits it.
    return Number.isFinite(super.maxWidth) ? super.maxWidth : STYLE.wrapWidth;
  }

  override get minFontSize(): number {
    return getFontSizeThreshold();
  }

  // Fitting

  /** Shrinks the font until the text fits, now and after every change of the text. 0 is no limit. */
  fitTo(width?: number, height?: number): void {
    this.fitToSize = { width, height };
    this.fit();
  }

  measure(): Size {
    return this.getContentSize();
  }

  /** Whether a word or two letters stand alone in the last line, which a smaller font would draw up. */
  override canAttachLastLine(): boolean {
    const { lines } = this;
    if (lines.length <= 1 || this._doNotAttachLastLine || this._byLetterAnimationRunning) return false;
    const last = lines[lines.length - 1]!;
    // The writer wants it there.
    if (this.getString().endsWith(`\n${last}`)) return false;
    return lines[lines.length - 2]!.length >= LONG_LINE && last.length <= LONELY_LETTERS;
  }

  /** Breaks a text that is too wide into two lines, at the blank or hyphen nearest to its middle. */
  splitInHalf(maxWidth: number): void {
    if (this.width <= maxWidth) return;
    const text = this.getString();
    const middle = text.length / 2;
    const blank = findNearest(text, ' ', middle);
    const hyphen = findNearest(text, '-', middle);
    if (blank < 0 && hyphen < 0) return;
    const afterHyphen = hyphen + 1;
    const isHyphen = hyphen >= 0 && (blank < 0 || Math.abs(afterHyphen - middle) < Math.abs(blank - middle));
    const [end, start] = isHyphen ? [afterHyphen, afterHyphen] : [blank, blank + 1];
    this.setString(`${text.slice(0, end)}\n${text.slice(start)}`);
  }

  // Typing

  /** Shows the text letter by letter; its lines don't move meanwhile. */
  byLetterAnimation({ speed = 0.03, delay = 0.1, startFrom = 0, callback }: TypingOptions = {}): void {
    this._byLetterAnimationRunning = false;
    this.stopAllActions();
    const text = freezeLines(this, this.getString());
    this._byLetterAnimationRunning = true;
    this._byLetterAnimationDone = (finishedEarly) => {
      if (!this._byLetterAnimationRunning) return;
      this._byLetterAnimationRunning = false;
      this._byLetterAnimationDone = undefined;
      this.stopAllActions();
      this.setPlainString(text);
      callback?.(finishedEarly);
    };
    this.setPlainString(text.slice(0, startFrom));
    this.runAction(
      new Sequence(
        new DelayTime(delay),
        new TypeText(text, startFrom, speed),
        new CallFunc(() => this._byLetterAnimationDone?.()),
      ),
    );
  }

  byLetterAnimationFinish(): void {
    this._byLetterAnimationDone?.(true);
  }

  private fit(): void {
    this.setFontSize(this._originalFontSize);
    shrinkToFit(this, this.fitToSize?.width, this.fitToSize?.height);
  }

  private layOutAgain(): void {
    const text = this.getString();
    this.setPlainString('');
    this.setPlainString(text);
  }
}

/** Of two at the same distance the later one. */
function findNearest(text: string, sign: string, middle: number): number {
  const before = text.lastIndexOf(sign, Math.floor(middle));
  const after = text.indexOf(sign, Math.ceil(middle));
  if (before < 0 || after < 0) return Math.max(before, after);
  return after - middle <= middle - before ? after : before;
}
