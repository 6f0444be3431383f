import type { Color, Point, Size } from '../scene/geometry';
import { breakLine } from './breakLine';
import type { FontMetrics } from './fontMetrics';

export const TEXT_ALIGNMENT_LEFT = 0;
export const TEXT_ALIGNMENT_CENTER = 1;
export const TEXT_ALIGNMENT_RIGHT = 2;
export const VERTICAL_TEXT_ALIGNMENT_TOP = 0;
export const VERTICAL_TEXT_ALIGNMENT_CENTER = 1;
export const VERTICAL_TEXT_ALIGNMENT_BOTTOM = 2;

/** What a layout needs to know of its label. Lengths are design units, except for the layout's own, in pixels. */
export interface LaidOutLabel {
  getString(): string;
  getFontSize(): number;
  /** Differs from the font size in scripts whose glyphs are drawn bigger. */
  readonly drawnFontSize: number;
  setFontSize(size: number): void;
  readonly fontName: string;
  readonly fontStyle: string;
  readonly fontWeight: string;
  /** The distance of two baselines; 0: the font's height. */
  readonly lineHeight: number;
  readonly dimensions: Readonly<Size>;
  readonly fixedHeight: boolean;
  readonly _wrapWidth: number;
  readonly minFontSize: number;
  /** Whether the last line is so short that a smaller font should draw it up. */
  canAttachLastLine(): boolean;
  readonly stroke: { readonly size: number; readonly color: Color } | null;
  readonly shadow: { readonly offset: Point; readonly blur: number; readonly color: Color } | null;
}

export interface TextMeasurer {
  measure(font: string, text: string): number;
  getMetrics(fontName: string, size: number): FontMetrics;
}

const MOST_PASSES = 10;

/** Breaks a label's text into lines and finds the size of its picture, in device pixels. */
export class TextLayout {
  lines: string[] = [];
  width = 0;
  height = 0;
  /** What stroke and shadow add, both sides together. */
  outerWidth = 0;
  outerHeight = 0;
  /** `outerWidth` and what keeps the letters' edges off the picture's. */
  padding = 0;
  /** Font text of the canvas. */
  font = '';
  metrics: FontMetrics = { ascent: 0, descent: 18 };

  constructor(private readonly measurer: TextMeasurer) {}

  update(label: LaidOutLabel, pixelRatio: number, widestPicture: number): void {
    for (let pass = 1; pass <= MOST_PASSES; pass++) {
      this.layOut(label, pixelRatio, widestPicture);
      if (pass === MOST_PASSES || !this.shrinkFont(label, pixelRatio)) break;
    }
    const { height } = label.dimensions;
    if (label.fixedHeight && height) this.height = height * pixelRatio;
  }

  private layOut(label: LaidOutLabel, ratio: number, widestPicture: number): void {
    const { dimensions, stroke, shadow } = label;
    const fontSize = label.drawnFontSize;
    this.font = `${label.fontStyle} ${label.fontWeight} ${fontSize * ratio}px '${label.fontName}'`;
    this.metrics = this.measurer.getMetrics(label.fontName, fontSize);
    const strokeSize = stroke ? 2 * stroke.size : 0;
    this.outerWidth = (strokeSize + (shadow ? 2 * Math.abs(shadow.offset.x) : 0)) * ratio;
    this.outerHeight = (strokeSize + (shadow ? 2 * Math.abs(shadow.offset.y) : 0)) * ratio;
    this.padding = this.outerWidth + 2 * ratio;
    if (label.fontStyle !== 'normal') this.padding += Math.ceil(0.3 * fontSize * ratio);

    const measure = (text: string) => this.measurer.measure(this.font, text);
    this.lines = label.getString().split(/\r?\n/);
    const limit = (dimensions.width || label._wrapWidth) * ratio;
    if (limit > 0) {
      const usable = Math.max(this.padding, limit - this.padding);
      // Grows while it is walked: what is broken off a line is the next one.
      for (let i = 0; i < this.lines.length; i++) {
        this.lines[i] = this.lines[i]!.trim();
        breakLine(this.lines, i, usable, measure);
      }
    }
    this.width = dimensions.width * ratio;
    if (!this.width) {
      const widest = this.lines.reduce((most, line) => Math.max(most, Math.ceil(measure(line))), 0);
      if (!widest) this.padding = 0;
      this.width = widest + this.padding;
    }
    this.width = Math.min(this.width, widestPicture);
    const lineHeight = this.lineHeightOf(label);
    this.height = (lineHeight * (this.lines.length - 1) + this.clientHeight) * ratio + this.outerHeight;
  }

  /** The height of the font, in design units. */
  get clientHeight(): number {
    return this.metrics.ascent + this.metrics.descent;
  }

  lineHeightOf(label: LaidOutLabel): number {
    return label.lineHeight || this.clientHeight;
  }

  /** For a text that doesn't fit, or would end in a line of one or two letters. False: it stays as it is. */
  private shrinkFont(label: LaidOutLabel, ratio: number): boolean {
    const height = label.dimensions.height * ratio;
    const isTooHigh = height > 0 && this.height > height;
    if (!isTooHigh && !label.canAttachLastLine()) return false;
    const size = label.getFontSize();
    const smaller = Math.max(label.minFontSize, size * Math.max(0.9, height / this.height));
    if (smaller >= size) return false;
    label.setFontSize(smaller);
    return true;
  }

  /**
   * Where the lines stand, from the lower edge of the inner area up, so baselines are negative. Room between the
   * lines is no part of the first or the last one: the picture is only as high as the letters reach.
   */
  findBaselines(label: LaidOutLabel, verticalAlignment: number, ratio: number): number[] {
    const above = this.metrics.ascent * ratio;
    const below = this.metrics.descent * ratio;
    const height = this.height - this.outerHeight;
    const lineHeight = this.lineHeightOf(label) * ratio;
    const block = lineHeight * (this.lines.length - 1);
    const first =
      verticalAlignment === VERTICAL_TEXT_ALIGNMENT_TOP
        ? above - height
        : verticalAlignment === VERTICAL_TEXT_ALIGNMENT_BOTTOM
          ? -block - below
          : (above - below - height - block) / 2;
    return this.lines.map((_, line) => Math.trunc(first + line * lineHeight));
  }
}
