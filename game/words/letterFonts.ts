import { color } from '#engine';
import { bundles } from '../bundles/catalogue';
import type { VirtualUrl } from '../bundles/VirtualUrl';
import { COLORS } from '../ui/styles/colors';
import { FONTS, type FontStyle } from '../ui/styles/fonts';

Object.assign(COLORS, {
  BOARD_TEXT: color(86, 47, 33),
  KEYPAD_LETTERS: color(255, 255, 255),
  /** The player's own stroke. */
  PATH_COLOR: color(145, 56, 188, 255),
});

/** Heavier than the face of the texts. */
const CAPITALS = bundles.game?.urls.letters_ttf as VirtualUrl | undefined;
const JAPANESE = bundles.letters_ja?.urls.japan_ttf as VirtualUrl | undefined;

/** Of the letters on tiles, and of those on the wheel. Japanese ones have a face of their own. */
const LETTER_FONTS: Record<string, FontStyle> = {
  BOARD_TEXT: { size: 70, color: COLORS.BOARD_TEXT, font: CAPITALS },
  LETTERS_TEXT: { size: 70, color: COLORS.WHITE, font: CAPITALS },
  JAPANESE_BOARD_TEXT: { size: 64, color: COLORS.BOARD_TEXT, font: JAPANESE },
  JAPANESE_LETTERS_TEXT: { size: 64, color: COLORS.KEYPAD_LETTERS, font: JAPANESE },
};

for (const font of Object.values(LETTER_FONTS)) font.fnt = true;
Object.assign(FONTS, LETTER_FONTS);
