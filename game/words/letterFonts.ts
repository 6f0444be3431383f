import { type Color, color } from '#engine';
import { bundles } from '../bundles/catalogue';
import type { VirtualUrl } from '../bundles/VirtualUrl';
import { addEntries } from '../core/addEntry';
import { COLORS } from '../ui/styles/colors';
import { FONTS, type FontStyle } from '../ui/styles/fonts';

declare module '../ui/styles/colors' {
  interface Colors {
    BOARD_TEXT: Color;
    KEYPAD_LETTERS: Color;
    PATH_COLOR: Color;
  }
}

declare module '../ui/styles/fonts' {
  interface Fonts {
    BOARD_TEXT: FontStyle;
    LETTERS_TEXT: FontStyle;
    JAPANESE_BOARD_TEXT: FontStyle;
    JAPANESE_LETTERS_TEXT: FontStyle;
    KOREAN_LETTERS_TEXT: FontStyle;
    /** Only a skin brings it: for the letters of the word that is being joined. */
    SELECTED_LETTERS_TEXT?: FontStyle;
  }
}

addEntries(COLORS, {
  BOARD_TEXT: color(86, 47, 33),
  KEYPAD_LETTERS: color(255, 255, 255),
  /** The player's own stroke. */
  PATH_COLOR: color(145, 56, 188, 255),
});

/** Heavier than the face of the texts. */
const CAPITALS = bundles.game?.urls.letters_ttf as VirtualUrl | undefined;
const JAPANESE = bundles.letters_ja?.urls.japan_ttf as VirtualUrl | undefined;

const KOREAN = bundles.letters_ko?.urls.korean_ttf as VirtualUrl | undefined;

/** Fonts of the letters on tiles, and of those on the wheel. Japanese ones have a face of their own. */
addEntries(FONTS, {
  BOARD_TEXT: { size: 70, color: COLORS.BOARD_TEXT, font: CAPITALS, fnt: true },
  LETTERS_TEXT: { size: 70, color: COLORS.WHITE, font: CAPITALS, fnt: true },
  JAPANESE_BOARD_TEXT: { size: 64, color: COLORS.BOARD_TEXT, font: JAPANESE, fnt: true },
  JAPANESE_LETTERS_TEXT: { size: 64, color: COLORS.KEYPAD_LETTERS, font: JAPANESE, fnt: true },
  KOREAN_LETTERS_TEXT: { size: 80, color: COLORS.WHITE, font: KOREAN, fnt: true },
});
