import type { Size } from '#engine';
import { cutText } from '../../../common/values';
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

/** Gives texts of one kind that stand together the smallest size among them: a short one would shout beside a long one. */
export function matchFontSizes(texts: readonly Pick<Shrinkable, 'getFontSize' | 'setFontSize'>[]): void {
  const size = Math.min(...texts.map((text) => text.getFontSize()));
  for (const text of texts) text.setFontSize(size);
}

interface Line {
  readonly width: number;
  setString(text: string): void;
}

/** For names that players choose: one that is wider loses its end. */
export function cutToWidth(line: Line, text: string, widest: number): void {
  line.setString(text);
  if (line.width <= widest) return;
  const cut = (length: number) => line.setString(`${cutText(text, length).trim()}...`);
  let [fitting, tooLong] = [0, text.length];
  while (tooLong - fitting > 1) {
    const length = Math.floor((fitting + tooLong) / 2);
    cut(length);
    if (line.width > widest) tooLong = length;
    else fitting = length;
  }
  cut(fitting);
}

/** A text that wraps at the width of its dimensions. */
interface Paragraph {
  /** What each new text shrinks to. */
  fitToSize?: Partial<Size>;
  getString(): string;
  setString(text: string): void;
  getLines(): readonly string[];
  getFontSize(): number;
  setFontSize(size: number): void;
  measure(): Size;
  getDimensions(): Size;
  setDimensions(width: number, height: number): void;
}

const BALANCE_STEP = 16;
/** Japanese without blanks breaks after a mark, or after a particle before a word in another script. */
const PHRASE =
  /.+?(?:[、。！？」）]+|(?:を|(?:[はがにでともへて]|[^こそ]の)(?![ぁ-ん]))(?![ー、。！？」）])|$)/g;

/**
 * Makes the lines of a centred text about equally long, for a single word under a full line looks forgotten. The
 * breaks become part of the text, whose box stays as wide as it is.
 */
export function balanceLines(text: Paragraph): void {
  const { width, height } = text.getDimensions();
  const fontSize = text.getFontSize();
  const lineCount = text.getLines().length;
  if (lineCount < 2 || !width) return;
  const unbalanced = text.getString();
  // A paragraph alone would fit in a larger font, and break where the whole text need not.
  const { fitToSize } = text;
  text.fitToSize = undefined;
  const lines = text
    .getString()
    .split('\n')
    .flatMap((paragraph) => {
      text.setFontSize(fontSize);
      text.setDimensions(width, height);
      text.setString(paragraph);
      const isJapanese = /^\S*[ぁ-ん]\S*$/.test(paragraph);
      return isJapanese ? breakIntoPhrases(text, paragraph) : breakEvenly(text);
    });
  text.setFontSize(fontSize);
  text.setDimensions(width, height);
  text.setString(lines.join('\n'));
  // A label that had drawn up its last word by a smaller font may not do so for each paragraph. Japanese phrases may
  // take a line more.
  if (text.getLines().length > lineCount && !/[ぁ-ん]/.test(unbalanced)) text.setString(unbalanced);
  text.fitToSize = fitToSize;
  // There may be a line more than before.
  if (fitToSize?.height && text.measure().height > fitToSize.height) text.setString(text.getString());
}

function breakEvenly(text: Paragraph): readonly string[] {
  const { width, height } = text.getDimensions();
  const fontSize = text.getFontSize();
  let best = text.getLines();
  const lineCount = best.length;
  if (lineCount < 2) return best;
  for (let narrower = width; narrower > width / 2; narrower -= BALANCE_STEP) {
    text.setDimensions(narrower, height);
    // A label may shrink its font to draw up a last word.
    if (text.getLines().length > lineCount || text.getFontSize() !== fontSize) break;
    best = text.getLines();
  }
  return best;
}

function breakIntoPhrases(text: Paragraph, paragraph: string): readonly string[] {
  const anywhere = text.getLines();
  const phrases = paragraph.match(PHRASE) ?? [];
  // One line more is better than a torn word.
  for (const count of [anywhere.length, anywhere.length + 1]) {
    let length = Math.ceil(paragraph.length / count);
    let lines = packPhrases(phrases, length);
    while (lines.length > count) lines = packPhrases(phrases, ++length);
    text.setString(lines.join('\n'));
    if (text.getLines().length === lines.length) return lines;
  }
  return anywhere;
}

function packPhrases(phrases: readonly string[], length: number): string[] {
  const lines: string[] = [];
  for (const phrase of phrases) {
    const last = lines.length - 1;
    if (last >= 0 && lines[last]!.length + phrase.length <= length) lines[last] += phrase;
    else lines.push(phrase);
  }
  return lines;
}
