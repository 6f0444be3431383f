import { type Color, color } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
import { COLORS } from './colors';
import { DECORATORS, type ShadowStyle, type StrokeStyle } from './decorators';

/** How a text looks. What is absent is plain: no outline, no shadow, white, the base font. */
export interface FontStyle {
  size: number;
  color?: Color;
  stroke?: StrokeStyle;
  shadow?: ShadowStyle;
  /** The family of drawn glyphs that numbers take: "default" when absent. */
  name?: string;
  /** The typeface of everything else. */
  font?: VirtualUrl;
  lineHeight?: number;
  /** Later overrides replace the record whole instead of merging into it. */
  fnt?: true;
}

/** Plain letters for long texts, such as the support chat. */
const STRICT = bundles.chat?.urls.strict_font_ttf as VirtualUrl | undefined;

/** White in a thick dark edge, for light and dark ground alike. No family of drawn digits has this outline. */
export const ON_ANY_GROUND = {
  name: 'lagoon',
  color: COLORS.WHITE,
  stroke: { color: color(15, 84, 104), size: 3 },
};

const SHARED_FONTS = {
  VICTORY_TEXT: { size: 56, color: COLORS.WHITE, shadow: DECORATORS.WHITE_TEXT_SHADOW },
  FBLOGINORINVITE_TEXT: { size: 28, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  BUTTON_TEXT: { size: 50, color: COLORS.WHITE, stroke: DECORATORS.TRANSPARENT_BLACK_3PX },
  BUTTON_TEXT_SECONDARY: { size: 50, color: COLORS.WHITE, stroke: DECORATORS.TRANSPARENT_BLACK_3PX },
  BUTTON_TEXT_RED: { size: 50, color: COLORS.COLOR_RED, name: 'default' },
  STRICT_TEXT: { size: 30, color: color(83, 97, 106), font: STRICT },
  STRICT_WHITE_TEXT: { size: 30, color: COLORS.WHITE, font: STRICT },
  STRICT_BLACK_TEXT: { size: 18, color: COLORS.BLACK, font: STRICT },
  STRICT_BLUE_TEXT: { size: 18, color: COLORS.COLOR_LIGHT_BLUE, font: STRICT },
  STRICT_RED_TEXT: { size: 18, color: COLORS.COLOR_RED, font: STRICT },
  TOURNAMENT_OFFERS_TEXT: {
    size: 16,
    color: COLORS.WHITE,
    stroke: DECORATORS.BUTTON_TEXT_STROKE,
    shadow: DECORATORS.BUTTON_TEXT_SHADOW,
  },
  TEXT: { size: 40, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  VICTORY_CHEST_TEXT: { size: 50, name: 'default' },
  SMALL_TEXT: { size: 30, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  SMALL_TEXT_BROWN: { size: 30, color: COLORS.COLOR_BROWN },
  WINDOW_TEXT: { size: 40, color: COLORS.COLOR_BROWN },
  MISSION_START_WINDOW_TEXT: { size: 43, color: COLORS.MISSION_START_WINDOW_COLOR },
  WINDOW_SMALL_TEXT: { size: 30, color: COLORS.COLOR_BROWN },
  REWARDS_TEXT: { size: 30, color: COLORS.WHITE, stroke: DECORATORS.REWARDS_TEXT_STROKE },
  SMALL_TEXT_ERROR: { size: 30, color: COLORS.COLOR_RED },
  EPISODE_TITLE_TEXT: { size: 40, color: COLORS.COLOR_BROWN },
  WHITE_TEXT: { size: 40, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  CLOSE_TEXT: {
    size: 40,
    color: COLORS.LIGHT_TEXT_COLOR,
    stroke: DECORATORS.LIGHT_TEXT_STROKE,
    shadow: DECORATORS.LIGHT_TEXT_SHADOW,
  },
  RED_TEXT: { size: 40, color: COLORS.COLOR_RED, stroke: DECORATORS.IMAGE_FONT_STROKE },
  BIG_BROWN_TITLE_TEXT: { size: 30, color: COLORS.COLOR_BROWN },
  SMALL_BROWN_TITLE_TEXT: { size: 15, color: COLORS.COLOR_BROWN },
  SMALL_WHITE_TEXT: { size: 30, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE, name: 'default' },
  SMALL_YELLOW_TEXT: {
    size: 30,
    color: COLORS.YELLOW,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  FORCE_MESSAGE_TEXT: { size: 40, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  DIALOGUE_MESSAGE_TEXT: { size: 55, color: COLORS.COLOR_BROWN, name: 'nostroke' },
  DAILY_TOURNAMENT_TEXT: { size: 40, color: COLORS.DAILY_TOURNAMENT_TIMER },
  WHITE_TITLE_TEXT: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  BOOSTERS_BEFORE_UNLOCK: { size: 30, color: COLORS.WHITE },
  UNDERLINE: { size: 25, name: 'default' },
  COINS_REWARD_TEXT: { size: 120, color: COLORS.COINS_REWARD_YELLOW, stroke: DECORATORS.COINS_TEXT_STROKE },
  CHEST_REWARD_TEXT: { size: 70, color: COLORS.CHEST_REWARD_COLOR, stroke: DECORATORS.CHEST_REWARD_STROKE },
  COLLECTION_WINDOW_TEXT: {
    size: 25,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  STICKERS_SOURCE_TEXT: {
    size: 50,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  COLLECTION_BADGE_TEXT: {
    size: 25,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  DUPLICATE_TEXT: {
    size: 42,
    color: COLORS.STICKER_REWARD_COLOR,
    stroke: DECORATORS.LIGHT_TEXT_STROKE,
    shadow: DECORATORS.STICKER_REWARD_SHADOW,
  },
  DUPLICATE_TEXT_RARE: {
    size: 42,
    color: COLORS.STICKER_REWARD_RARE_COLOR,
    stroke: DECORATORS.STICKER_REWARD_RARE_STROKE,
    shadow: DECORATORS.STICKER_REWARD_RARE_SHADOW,
  },
  STICKER_POINTS_TEXT: {
    size: 50,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  STICKER_REWARD_TEXT: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
  STICKERS_COLLECTION_TEXT: { size: 30, color: COLORS.COLOR_BROWN },
  STICKERS_AVAILABLE_TEXT: { size: 30, color: COLORS.COLOR_BROWN },
  STICKER_REWARD_AMOUNT: { size: 45, color: COLORS.WHITE },
  STICKERS_OPEN_TEXT: { size: 50, color: COLORS.STICKERS_AVAILABLE_COLOR },
  STICKERS_PROGRESS_BAR_TEXT: {
    size: 30,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
  },
  STICKER_JOKER_BUTTON_TEXT: { size: 80, color: COLORS.WHITE, shadow: DECORATORS.BUTTON_TEXT_SHADOW },
  PRIZE_BAR_TEXT: { size: 30, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE, name: 'default' },
  PINBALL_CHIPS_TEXT: { size: 55, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
} satisfies Record<string, FontStyle>;

/**
 * Whoever brings a font names it here from its own file, and enters it with `addEntries(FONTS, …)`:
 * `declare module '../ui/styles/fonts' { interface Fonts { TIMER_TEXT: FontStyle } }`.
 */
export interface Fonts extends Record<keyof typeof SHARED_FONTS, FontStyle> {}

export const FONTS = SHARED_FONTS as Fonts;

for (const font of Object.values(FONTS)) font.fnt = true;

/** For a name that comes from data, such as a prefab. */
export const findFont = (name: string): FontStyle | undefined => FONTS[name as keyof Fonts];
