import { type Color, color, Node, type Size } from '#engine';
import { addEntries } from '../../core/addEntry';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import type { ImageFont } from '../../ui/text/ImageFont';
import { generateImageText } from '../../ui/text/texts';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    MENUBAR_TEXT: FontStyle;
    MENUBAR_TEXT_DELTA: FontStyle;
    MENUBAR_TIMER_TEXT: FontStyle;
    MENUBAR_PREMIUM_STICKER_TEXT: FontStyle;
  }
}

declare module '../../ui/styles/colors' {
  interface Colors {
    MENUBAR_TIMER_COLOR: Color;
  }
}

addEntries(COLORS, { MENUBAR_TIMER_COLOR: color(255, 226, 122) });

addEntries(FONTS, {
  MENUBAR_TEXT: { size: 40, color: COLORS.WHITE, name: 'nostroke' },
  MENUBAR_TEXT_DELTA: { size: 50, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  MENUBAR_TIMER_TEXT: { size: 26, color: COLORS.MENUBAR_TIMER_COLOR, name: 'nostroke' },
  MENUBAR_PREMIUM_STICKER_TEXT: { size: 24, color: COLORS.WHITE },
});

/** Share of the total: less than this is shown as a warning. */
const LOW_SHARE = 0.1;

/** The number of a counter. A long one shrinks into its room, whatever scale the view has while it pulses. */
export class MenuBarTextView extends Node {
  override readonly baseScale = 1;
  highlightTotal = false;
  private readonly text: ImageFont;

  constructor(
    private readonly font: FontStyle,
    /** Tells by colour how "3/5" stands to its total. */
    readonly colored = false,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.text = generateImageText('', font);
    this.addChild(this.text);
  }

  setDimensions(size: Size): void {
    this.setContentSize(size);
    this.text.setPosition(size.width / 2, size.height / 2);
  }

  setHighlightTotal(isOn: boolean): void {
    this.highlightTotal = isOn;
  }

  getString(): string {
    return this.text.getString();
  }

  setString(value: string | number): void {
    const { text } = this;
    text.setString(value);
    text.setScale(Math.min(1, this.width / text.width));
    if (this.colored) this.paint(String(value));
  }

  private paint(shown: string): void {
    const slash = shown.indexOf('/');
    if (slash < 0) return;
    const share = Number(shown.slice(0, slash)) / Number(shown.slice(slash + 1));
    const plain = this.font.color ?? COLORS.WHITE;
    const ofAmount = share >= 1 ? COLORS.GREEN : share < LOW_SHARE ? COLORS.COLOR_RED : plain;
    const ofTotal = this.highlightTotal ? COLORS.COLOR_BONUS : plain;
    for (let index = 0; index < shown.length; index++) {
      this.text.setLetterColor(index, index < slash ? ofAmount : index > slash ? ofTotal : plain);
    }
  }
}
