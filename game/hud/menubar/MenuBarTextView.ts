import { Node, type Size } from '#engine';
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
  }
}

addEntries(FONTS, {
  MENUBAR_TEXT: { size: 40, color: COLORS.WHITE, name: 'nostroke' },
  MENUBAR_TEXT_DELTA: { size: 50, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
});

/** The number of a counter. A long one shrinks into its room, whatever scale the view has while it pulses. */
export class MenuBarTextView extends Node {
  override readonly baseScale = 1;
  private readonly text: ImageFont;

  constructor(font: FontStyle, size: Size) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(size);
    this.text = generateImageText('', font);
    this.text.setPosition(size.width / 2, size.height / 2);
    this.addChild(this.text);
  }

  getString(): string {
    return this.text.getString();
  }

  setString(value: string | number): void {
    const { text } = this;
    text.setString(value);
    text.setScale(Math.min(1, this.width / text.width));
  }
}
