import { type Color, color } from '#engine';
import { COLORS } from './colors';

export interface StrokeStyle {
  color: Color;
  size: number;
}

export interface ShadowStyle {
  color: Color;
  /** Width to the right, height upwards. */
  direction: { width: number; height: number };
  blur?: number;
}

function stroke(color: Color, size: number): StrokeStyle {
  return { color, size };
}

function shadow(color: Color, width: number, height: number, blur?: number): ShadowStyle {
  const style: ShadowStyle = { color, direction: { width, height } };
  if (blur !== undefined) style.blur = blur;
  return style;
}

const strokes = {
  BROWN_STROKE: stroke(COLORS.COLOR_BROWN_2, 3),
  BUTTON_TEXT_STROKE: stroke(COLORS.BLACK, 2),
  WINDOW_WHITE_TEXT_STROKE: stroke(COLORS.BLACK, 1),
  REWARDS_TEXT_STROKE: stroke(COLORS.REWARDS_TEXT_STROKE_COLOR, 3),
  DAILY_TOURNAMENT_TITLE_STROKE: stroke(color(116, 17, 168), 4),
  TILE_SHOP_WINDOW_STROKE: stroke(color(150, 111, 72), 2),
  IMAGE_FONT_STROKE: stroke(COLORS.BLACK_STROKE, 1),
  TRANSPARENT_BLACK_2PX: stroke(COLORS.BLACK_STROKE, 2),
  TRANSPARENT_BLACK_3PX: stroke(COLORS.BLACK_STROKE, 3),
  WHITE_STROKE: stroke(COLORS.WHITE, 2),
  LIGHT_TEXT_STROKE: stroke(COLORS.LIGHT_TEXT_STROKE_COLOR, 1),
  RED_STROKE: stroke(COLORS.COLOR_RED, 2),
  BLUE_STROKE: stroke(COLORS.COLOR_BLUE, 2),
  DARK_BLUE_STROKE: stroke(color(58, 86, 158), 2),
  MESSAGE_RED_STROKE: stroke(COLORS.MESSAGE_RED, 4),
  MESSAGE_PINK_STROKE: stroke(COLORS.MESSAGE_PINK, 4),
  MESSAGE_GREEN_STROKE: stroke(COLORS.MESSAGE_GREEN, 4),
  MESSAGE_BLUE_STROKE: stroke(COLORS.COLOR_BLUE, 4),
  COINS_TEXT_STROKE: stroke(COLORS.COINS_REWARD_STROKE_COLOR, 3),
  CHEST_REWARD_STROKE: stroke(COLORS.CHEST_REWARD_STROKE_COLOR, 2),
  STICKER_REWARD_RARE_STROKE: stroke(COLORS.STICKER_REWARD_SHADOW_COLOR, 2),
  STICKER_REWARD_STROKE: stroke(COLORS.STICKER_REWARD_SHADOW_COLOR, 2),
  NOBG_WINDOW_TITLE_STROKE: stroke(color(119, 1, 0), 2),
};

const shadows = {
  WHITE_TEXT_SHADOW: shadow(COLORS.BLACK, 0, -4, 5),
  LIGHT_WHITE_SHADOW: shadow(COLORS.WHITE, 0, -2, 2),
  BUTTON_TEXT_SHADOW: shadow(COLORS.BLACK, 0, 0, 5),
  TILE_SHOP_WINDOW_TITLE_SHADOW: shadow(color(112, 109, 109), 0, -4, 0),
  IMAGE_FONT_SHADOW: shadow(COLORS.BLACK, 0, -1, 3),
  LIGHT_TEXT_SHADOW: shadow(COLORS.LIGHT_TEXT_SHADOW_COLOR, 0, -1),
  LIGHT_YELLOW_SHADOW: shadow(COLORS.COLOR_LIGHT_YELLOW_SHADOW, 0, -5),
  STICKER_REWARD_RARE_SHADOW: shadow(COLORS.STICKER_REWARD_RARE_SHADOW_COLOR, 1, -3, 0),
  STICKER_REWARD_SHADOW: shadow(COLORS.STICKER_REWARD_SHADOW_COLOR, 1, -3, 0),
  NOBG_WINDOW_TITLE_SHADOW: shadow(color(119, 1, 0), 0, -5),
};

/** Outlines and shadows that fonts share. */
export const DECORATORS: typeof strokes & typeof shadows & Record<string, StrokeStyle | ShadowStyle> = {
  ...strokes,
  ...shadows,
};
