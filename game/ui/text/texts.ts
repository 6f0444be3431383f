import { type AxisPlace, NineSliceSprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import type { FontStyle } from '../styles/fonts';
import { LabelTTF } from '../widgets/LabelTTF';
import { getFontName } from './getFontName';
import { ImageFont, type ImageFontParams } from './ImageFont';

export { getFontName };

export function isRTL(): boolean {
  return vandrel.settings.language === 'ar';
}

export type TextNode = LabelTTF | ImageFont;

/** Words: always drawn with a typeface. */
export function generateOnlyText(text: string | number, font: FontStyle): LabelTTF {
  const label = new LabelTTF('', getFontName(font.font));
  label.setString(text);
  label.setFont(font);
  return label;
}

/** The usual way to a text: numbers come out in the drawn digits, all else in the typeface. */
export function generateTTFText(text: string | number, font: FontStyle): TextNode {
  return ImageFont.IsApplicable(font, text) ? new ImageFont(text, font) : generateOnlyText(text, font);
}

/** Numbers whose every sign has a drawn glyph. */
export function generateImageText(
  text: string | number,
  font: FontStyle,
  params?: ImageFontParams,
  ...removed: never[]
): ImageFont {
  if (vandrel.config.debugMode && removed.length) throw new Error('deprecated');
  if (vandrel.config.debugMode && !ImageFont.IsApplicable(font, text)) {
    console.log(font);
    throw new Error(`Not applicable image font: ${text}`);
  }
  return new ImageFont(text, font, params);
}

export interface UnderlineOptions {
  height?: number;
  /** Where the line goes; below the label when absent. */
  x?: AxisPlace;
  y?: AxisPlace;
}

/** A line for a label; the caller adds it next to the label. */
export function drawUnderline(label: LabelTTF, { height = 1, x, y }: UnderlineOptions = {}): NineSliceSprite {
  const line = new NineSliceSprite(bundles.ui!.frames.underline_png);
  line.setContentSize(label.width, height);
  line.setAnchorPoint(0.5, 0.5);
  line.setColor(label.fillColor);
  line.setAlignment(x ?? label.x + label.width / 10, y ?? label.y - label.height / 10);
  return line;
}
