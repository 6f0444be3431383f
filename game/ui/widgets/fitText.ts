import type { Size } from '#engine';
import { vandrel } from '../../vandrel';

const ROUNDS = 10;
const STEP = 0.9;

/** Under this nobody can read it. */
export function getFontSizeThreshold(): number {
  return (connector.info.isMobile ? 8 : 5) * vandrel.resolutionScale;
}

export interface Shrinkable {
  getFontSize(): number;
  setFontSize(size: number): void;
  /** The size of what is shown now. */
  measure(): Size;
  /** A last word that stands alone in its line also asks for a smaller font. */
  canAttachLastLine?(): boolean;
}

/** Makes the font smaller, a tenth at most in each round, until the text fits; 0 or nothing is no limit. */
export function shrinkToFit(text: Shrinkable, width?: number, height?: number): void {
  for (let round = 0; round < ROUNDS; round++) {
    const size = text.measure();
    const isWide = Boolean(width) && size.width > width!;
    const isHigh = Boolean(height) && size.height > height!;
    if (!isWide && !isHigh && !text.canAttachLastLine?.()) return;
    const factor = Math.min(isWide ? width! / size.width : 1, isHigh ? height! / size.height : 1);
    const fontSize = Math.floor(text.getFontSize() * (factor > STEP && factor < 1 ? factor : STEP));
    const threshold = getFontSizeThreshold();
    text.setFontSize(Math.max(fontSize, threshold));
    if (fontSize < threshold) return;
  }
}

/** A text that wraps at the width of its dimensions. */
interface Paragraph {
  getString(): string;
  getLines(): readonly string[];
  getFontSize(): number;
  setFontSize(size: number): void;
  getDimensions(): Size;
  setDimensions(width: number, height: number): void;
}

/** Narrower steps are not seen. */
const BALANCE_STEP = 8;

/**
 * Makes the lines of a centred text about equally long, for a single word under a full line looks forgotten. Scripts
 * without blanks keep their breaks: anywhere else these might cut a word.
 */
export function balanceLines(text: Paragraph): void {
  const { width, height } = text.getDimensions();
  const fontSize = text.getFontSize();
  const lineCount = text.getLines().length;
  const countWords = (lines: string) => lines.trim().split(/\s+/).length;
  const wordCount = countWords(text.getString());
  const isWhole = () =>
    text.getLines().length === lineCount &&
    countWords(text.getLines().join(' ')) === wordCount &&
    text.getFontSize() === fontSize;
  if (lineCount < 2 || !width || !isWhole()) return;
  let narrowest = width;
  for (let step = width / 4; step >= BALANCE_STEP; step /= 2) {
    text.setFontSize(fontSize);
    text.setDimensions(narrowest - step, height);
    if (isWhole()) narrowest -= step;
  }
  text.setFontSize(fontSize);
  text.setDimensions(narrowest, height);
}
