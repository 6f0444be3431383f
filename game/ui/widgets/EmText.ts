import { type Color, Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { HORIZONTAL, VERTICAL } from '../layout/fitting';
import type { FontStyle } from '../styles/fonts';
import { isRTL } from '../text/texts';
import { breakWord, createWord, type Run } from './emWords';
import { Layout } from './Layout';

const MIN_SCALE = 0.4;
const SCALE_STEP = 0.05;
const SPACE_WIDTH = 0.25;
/** Stands in the list of words for a line break of the text. */
const LINE_BREAK = Symbol('line break');

type Word = Node | typeof LINE_BREAK;

export interface EmTextOptions {
  emFont?: FontStyle;
  /** Between lines whose font has no line height. */
  lineMargin?: number;
}

/** A text in which the words between "<em>" and "</em>" stand out. It wraps by words, and shrinks to a height. */
export class EmText extends Node {
  static MIN_SCALE = MIN_SCALE;
  static SCALE_STEP = SCALE_STEP;
  static LINE_BREAK = LINE_BREAK;

  text = '';
  font: FontStyle;
  emFont: FontStyle;
  lineMargin: number;
  fitToSize: { width?: number; height?: number } = {};
  private readonly runsOfWords = new WeakMap<Node, Run[]>();

  constructor(text: string, font: FontStyle, { emFont, lineMargin = 0 }: EmTextOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.font = font;
    this.emFont = emFont ?? font;
    this.lineMargin = lineMargin;
    this.setString(text);
  }

  setString(text: string): void {
    this.text = text;
    this.rebuild();
  }

  getString(): string {
    return this.text;
  }

  setEmFont(font?: FontStyle): void {
    this.emFont = font ?? this.font;
    this.rebuild();
  }

  setEmColor(color?: Color): void {
    this.setEmFont(color && { ...this.font, color });
  }

  /** Without a width nothing wraps, without a height nothing shrinks. */
  fitTo(width?: number, height?: number): void {
    this.fitToSize = { width, height };
    this.rebuild();
  }

  getSpaceWidth(): number {
    return Math.floor(SPACE_WIDTH * this.font.size);
  }

  rebuild(): void {
    this.removeAllChildren();
    const { width, height } = this.fitToSize;
    const words = this.createWords();
    const wordHeight = Math.max(0, ...words.map((word) => (word === LINE_BREAK ? 0 : word.height)));
    const gap = this.font.lineHeight ? this.font.lineHeight - wordHeight : this.lineMargin;

    let steps = 0;
    let scale = 1;
    let lines = this.splitLines(words, width);
    while (height && lines.length * (wordHeight + gap) * scale > height && scale > MIN_SCALE) {
      steps++;
      // Counted in steps: repeated subtraction would miss the smallest scale by a rounding error.
      scale = Math.max(MIN_SCALE, 1 - steps * SCALE_STEP);
      // Drawn smaller, more words fit into a line.
      lines = this.splitLines(words, width && width / scale);
    }

    const reversed = isRTL();
    const margin = this.getSpaceWidth();
    const column = new Layout(
      lines.map((line) => new Layout(line, { direction: HORIZONTAL, margin, reversed })),
      { direction: VERTICAL, margin: gap },
    );
    this.setContentSize(column.width, column.height);
    this.setScale(scale);
    this.addChild(column);
    column.setPosition(column.width / 2, column.height / 2);
  }

  createWords(): Word[] {
    const words: (Run[] | typeof LINE_BREAK)[] = [];
    // The part before ended inside a word.
    let isGlued = false;
    for (const { text, isEmphasized } of Messages.splitByEmTags(this.text)) {
      const font = isEmphasized ? this.emFont : this.font;
      text.split('\n').forEach((piece, index) => {
        if (index) {
          words.push(LINE_BREAK);
          isGlued = false;
        }
        piece
          .split(/\s+/)
          .filter(Boolean)
          .forEach((word, place) => {
            const isContinued = isGlued && !place && !/^\s/.test(piece);
            words.push([...(isContinued ? (words.pop() as Run[]) : []), { text: word, font }]);
          });
        if (piece) isGlued = !/\s$/.test(piece);
      });
    }
    return words.map((runs) => {
      if (runs === LINE_BREAK) return runs;
      const word = createWord(runs);
      this.runsOfWords.set(word, runs);
      return word;
    });
  }

  private breakIfWider(word: Word, width?: number): Word | Word[] {
    if (word === LINE_BREAK || !width || word.width <= width) return word;
    const runs = this.runsOfWords.get(word);
    return runs ? breakWord(runs, width) : word;
  }

  splitLines(words: readonly Word[], width?: number): Node[][] {
    const space = this.getSpaceWidth();
    const lines: Node[][] = [];
    let lineWidth = 0;
    for (const word of words.flatMap((whole) => this.breakIfWider(whole, width))) {
      if (word === LINE_BREAK) {
        lines.push([]);
        lineWidth = 0;
        continue;
      }
      const line = lines[lines.length - 1];
      const longer = lineWidth + space + word.width;
      if (line?.length && (!width || longer <= width)) {
        line.push(word);
        lineWidth = longer;
        continue;
      }
      if (line && !line.length) line.push(word);
      else lines.push([word]);
      lineWidth = word.width;
    }
    return lines;
  }
}
