import { type Color, color, type FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import type { PaddingLike } from '../../core/geometry';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { BUTTON_STYLE, IMAGES } from '../../ui/widgets/buttonStyles';

declare module '../../ui/styles/colors' {
  interface Colors {
    SETTINGS_WINDOW_TEXT_COLOR: Color;
  }
}

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SETTINGS_WINDOW_NAME_TEXT: FontStyle;
    SETTINGS_WINDOW_ID_TEXT: FontStyle;
    SETTINGS_WINDOW_FOLLOW_US_TEXT: FontStyle;
    SETTINGS_WINDOW_VERSION_TEXT: FontStyle;
    SETTINGS_BUTTON_TEXT: FontStyle;
  }
}

// Dark enough for the paper at the opacity of `textOpacity`.
addEntries(COLORS, { SETTINGS_WINDOW_TEXT_COLOR: color(60, 30, 10) });
addEntries(FONTS, {
  // These two stand on the lagoon plate.
  SETTINGS_WINDOW_NAME_TEXT: { size: 40, color: COLORS.WHITE },
  SETTINGS_WINDOW_ID_TEXT: { size: 32, color: COLORS.WHITE },
  SETTINGS_WINDOW_FOLLOW_US_TEXT: { size: 33, color: COLORS.SETTINGS_WINDOW_TEXT_COLOR },
  SETTINGS_WINDOW_VERSION_TEXT: { size: 30, color: COLORS.SETTINGS_WINDOW_TEXT_COLOR },
  SETTINGS_BUTTON_TEXT: { size: 46, color: COLORS.WHITE, stroke: DECORATORS.TRANSPARENT_BLACK_3PX },
});

const CONTROL = { SKIP_RESOLUTION: { padding: { left: 0.05, right: 0.05, top: 0.05, bottom: 0.05 } } };
addEntries(BUTTON_STYLE.Images, {
  settings_control_button: { ...IMAGES.button_blue, ...CONTROL },
  settings_control_red_button: { ...IMAGES.button_red, ...CONTROL },
});

/** Lists hold one value for each layout: upright, square, wide. */
export const STYLE = defineStyles('SettingsWindow', {
  margin: 14,
  textOpacity: 180,
  mobile: { scale: [1, 1.2, 1.2] },
  user: { width: [574, 1200, 1200], height: 180, padding: 6 },
  text: { width: [226, 800, 800], margin: 10 },
  promoText: { width: [400, 860, 860], margin: 8, underlineDy: -4 },
  info: { margin: 8, x: [174, 200, 200] },
  avatar: { x: 90, size: 136 },
  invite: { width: 104, height: 96, dx: [-10, -30, -30] },
  grid: { margin: { x: 40, y: 8 } },
  button: { width: 580, height: 114, text: { width: 430, height: 90 }, iconWidth: 60, margin: 10 },
  controlButton: { width: 112, height: 110, margin: 6 },
  line: { width: [570, 1200, 1200], height: 5, padding: { top: 4, bottom: 8 } },
  followUs: { margin: 20 },
  testZone: { size: 120 },
  contentPadding: undefined as PaddingLike,
  person: undefined as Persons | undefined,
});

export const getFrames = (): Record<string, FrameHandle | undefined> => bundles.settings_window!.frames;
