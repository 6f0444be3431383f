import './letterFonts';
import { type FrameHandle, Node, Sprite } from '#engine';
import { bundles } from '../bundles/catalogue';
import { COLORS } from '../ui/styles/colors';
import { FONTS, type FontStyle } from '../ui/styles/fonts';
import { defineStyles } from '../ui/styles/styles';
import { generateOnlyText } from '../ui/text/texts';
import type { LabelTTF } from '../ui/widgets/LabelTTF';
import { vandrel } from '../vandrel';

export interface CharOptions {
  /** Without a tile. */
  noBg?: boolean;
  /** In place of the usual tile. */
  bgImage?: FrameHandle;
  font?: FontStyle;
  /** For the wheel. */
  whiteLetter?: boolean;
}

export interface CharNode extends Node {
  letter: LabelTTF;
}

const STYLE = defineStyles('CharView', {
  width: 92,
  height: 92,
  topPadding: 3,
  topPaddingWithBg: 3,
  /** Kana fill their line, in which capitals stand low. */
  topPaddingKana: 0,
});

/** Makes every letter of the game: on the board, on the wheel, and on its way between them. */
export const CharView = {
  /** By language, and "_board" for a letter on a tile; the others share one. */
  FONTS: {
    ja: FONTS.JAPANESE_LETTERS_TEXT,
    ja_board: FONTS.JAPANESE_BOARD_TEXT,
    ko: FONTS.KOREAN_LETTERS_TEXT,
  } as Record<string, FontStyle | undefined>,

  Create(letter: string, options: CharOptions = {}): CharNode {
    const holder = options.noBg ? new Node() : new Sprite(CharView.GetImage(options));
    holder.setAnchorPoint(0.5, 0.5);
    if (options.noBg) holder.setContentSize(STYLE.width, STYLE.height);
    const label = CharView.GetView(/^ss$/i.test(letter) ? 'ß' : letter, options);
    label.setPosition(holder.width / 2, holder.height / 2 + CharView.CalcCharPadding(options));
    holder.addChild(label, 2);
    holder.cascadeOpacityEnabled = true;
    holder.cascadeColorEnabled = true;
    return Object.assign(holder, { letter: label });
  },

  /** How far above the middle of its tile a letter stands: the lip is below. */
  CalcCharPadding(options: CharOptions): number {
    if (findOwnFont(options)) return STYLE.topPaddingKana;
    return options.noBg ? STYLE.topPadding : STYLE.topPaddingWithBg;
  },

  GetImage({ bgImage }: CharOptions): FrameHandle | undefined {
    return bgImage ?? bundles.letters?.frames.letter_bg_png;
  },

  GetView(letter: string, options: CharOptions): LabelTTF {
    const shared = options.font ?? (options.whiteLetter ? FONTS.LETTERS_TEXT : FONTS.BOARD_TEXT);
    const label = generateOnlyText(letter.toUpperCase(), findOwnFont(options) ?? shared!);
    label.sharesPicture = true;
    // The board's brown letters and the wheel's white ones are one picture.
    label.setColor(label.fillColor);
    label.setFontFillColor(COLORS.WHITE);
    return label;
  },
};

/** Font of a language whose letters have one. */
function findOwnFont({ whiteLetter }: CharOptions): FontStyle | undefined {
  const { language } = vandrel.settings;
  return CharView.FONTS[whiteLetter ? language : `${language}_board`];
}
