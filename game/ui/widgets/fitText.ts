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
  setString(text: string): void;
  getLines(): readonly string[];
  getFontSize(): number;
  setFontSize(size: number): void;
  getDimensions(): Size;
  setDimensions(width: number, height: number): void;
}

const BALANCE_STEP = 16;

/**
 * Makes the lines of a centred text about equally long, for a single word under a full line looks forgotten. Japanese
 * may break anywhere: there it also looks for breaks between phrases. The breaks become part of the text, whose box
 * stays as wide as it is.
 */
export function balanceLines(text: Paragraph): void {
  const { width, height } = text.getDimensions();
  const fontSize = text.getFontSize();
  const lineCount = text.getLines().length;
  if (lineCount < 2 || !width) return;
  let best = text.getLines();
  for (let narrower = width; narrower > width / 2; narrower -= BALANCE_STEP) {
    text.setDimensions(narrower, height);
    // A label may shrink its font to draw up a last word.
    if (text.getLines().length > lineCount || text.getFontSize() !== fontSize) break;
    if (endsWithPhrases(text.getString(), text.getLines())) best = text.getLines();
  }
  text.setFontSize(fontSize);
  text.setDimensions(width, height);
  text.setString(best.join('\n'));
}

function endsWithPhrases(text: string, lines: readonly string[]): boolean {
  let end = 0;
  return lines.every((line) => {
    end = text.indexOf(line, end) + line.length;
    return end === text.length || isPhraseEnd(text[end - 1]!, text[end]!);
  });
}

/** A blank, a mark, or a particle before a word in another script. "お" and "ご" belong to the word that follows. */
function isPhraseEnd(before: string, after: string): boolean {
  if (/\s/.test(after) || /[-、。！？]/.test(before)) return true;
  return /[ぁ-ん]/.test(before) && !/[おご]/.test(before) && !/[ぁ-んー、。！？]/.test(after);
}
