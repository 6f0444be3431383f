import { color } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
import { addEntries } from '../../core/addEntry';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';

const font = bundles.chat?.urls.strict_font_ttf as VirtualUrl | undefined;

const CHAT_FONTS = {
  CHAT_HEADER_TEXT: { size: 50, color: COLORS.COLOR_BROWN },
  CHAT_MESSAGE_TEXT: { size: 40, color: COLORS.BLACK, font },
  CHAT_DISABLED_MESSAGE_TEXT: { size: 40, color: COLORS.COLOR_VERY_DARK_GRAY, font },
  CHAT_MESSAGE_TIME_TEXT: { size: 26, color: color(138, 138, 138), font },
  CHAT_REWARD_COUNT_TEXT: { size: 56, color: COLORS.DARK_TEXT_COLOR, name: 'nostroke', font },
  SERVICE_MESSAGE_TEXT: { size: 30, color: color(83, 97, 106), font },
  CHAT_INPUT_FIELD_TEXT: { size: 40, color: COLORS.BLACK, font },
  CHAT_CHARS_COUNT_TEXT: { size: 22, color: COLORS.COLOR_VERY_DARK_GRAY, font },
  CHAT_CHARS_COUNT_RED_TEXT: { size: 22, color: color(243, 60, 60), font },
};

declare module '../../ui/styles/fonts' {
  interface Fonts extends Record<keyof typeof CHAT_FONTS, FontStyle> {}
}

addEntries(FONTS, CHAT_FONTS);

export const HEADER = defineStyles('ChatHeader', {
  height: 130,
  button: 120,
  margin: 25,
  dx: -50,
  // A phone held sideways shows everything small, and the finger stays as big.
  scale: [1, 1, 1.5],
});

export const findHeaderHeight = () => HEADER.height * forMode(HEADER.scale);

export const INPUT = defineStyles('ChatInput', {
  height: 150,
  footer: 22,
  area: { left: 50, less: 230, height: 124, padding: { x: 40, y: 12 } },
  button: { width: 150, right: 15 },
  counter: { width: 100, y: 18 },
});

export const getFrames = () => bundles.chat!.frames;
