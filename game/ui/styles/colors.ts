import { type Color, color } from '#engine';

const SHARED_COLORS = {
  BLACK: color(0, 0, 0),
  BLACK_STROKE: color(0, 0, 0, 90),
  COLOR_GRAY: color(200, 200, 200),
  COLOR_DARK_GRAY: color(150, 150, 150),
  COLOR_VERY_DARK_GRAY: color(100, 100, 100),
  WHITE: color(255, 255, 255),
  GREEN: color(13, 119, 0),
  YELLOW: color(255, 255, 0),
  ORANGE: color(255, 165, 0),
  PURPLE: color(101, 24, 143),
  COLOR_MAGENTA: color(212, 72, 233),
  HOVER: color(230, 230, 230),
  COLOR_BONUS: color(145, 56, 188),
  COLOR_BROWN: color(60, 45, 25),
  LIGHT_BROWN: color(120, 73, 56),
  COLOR_RED: color(255, 0, 0),
  COLOR_BLUE: color(0, 177, 249),
  COLOR_LIGHT_BLUE: color(93, 147, 213),
  MESSAGE_GREEN: color(4, 160, 41),
  MESSAGE_RED: color(246, 42, 71),
  MESSAGE_PINK: color(245, 0, 138),
  LIFE_GREEN: color(24, 200, 61),
  PINK: color(255, 102, 102),
  COLOR_DARK_BROWN: color(120, 85, 85),
  HERO_STATS_UPGRADE: color(57, 237, 7),
  REWARDS_TEXT_STROKE_COLOR: color(76, 98, 109),
  GRAY_SCALE_COLOR: color(135, 135, 135),
  GRAY_SCALE_RESTORE_COLOR: color(255, 255, 255),
  DAILY_TOURNAMENT_TIMER: color(130, 70, 40),
  DARK_RED: color(200, 0, 0),
  COLOR_DARK_YELLOW: color(255, 194, 9),
  COLOR_LIGHT_YELLOW: color(255, 245, 59),
  COLOR_LIGHT_YELLOW_SHADOW: color(181, 139, 0),
  COLOR_LIGHT_PURPLE: color(207, 58, 86),
  COLOR_BROWN_2: color(173, 61, 0),
  COLOR_WINDOW_TEXT: color(130, 70, 40),
  MISSION_START_WINDOW_COLOR: color(196, 124, 97),
  COLOR_VERYLIGHTBROWN: color(220, 191, 144),
  COINS_REWARD_YELLOW: color(255, 244, 55),
  COINS_REWARD_STROKE_COLOR: color(149, 67, 23),
  MINIGAME_REWARD_TEXT: color(66, 68, 80),
  DARK_TEXT_COLOR: color(255, 255, 255),
  DRAGGING_UNIT_COLOR: color(180, 255, 180),
  DRAGG_TARGET_UNIT_COLOR: color(255, 255, 0),
  CHEST_REWARD_COLOR: color(248, 233, 43),
  CHEST_REWARD_STROKE_COLOR: color(189, 102, 5),
  NOADS_WINDOW_TEXT: color(164, 65, 64),
  LIGHT_TEXT_STROKE_COLOR: color(0, 0, 0, 70),
  LIGHT_TEXT_SHADOW_COLOR: color(0, 0, 0, 70),
  STICKER_REWARD_COLOR: color(225, 224, 224),
  STICKER_REWARD_SHADOW_COLOR: color(99, 86, 74),
  STICKER_REWARD_RARE_COLOR: color(255, 224, 0),
  STICKER_REWARD_RARE_SHADOW_COLOR: color(136, 74, 3),
  STICKERS_AVAILABLE_COLOR: color(191, 129, 108, 1),
  STICKERS_COLLECTION_COLOR: color(121, 75, 57, 1),
  STICKER_LABEL_COLOR: color(53, 91, 130, 1),
  LIGHT_TEXT_COLOR: color(255, 255, 255),
  CUSTOMER_INGREDIENT_EXCHANGE_COLOR: color(198, 124, 95),
  COLOR_LIGHT_TERRACOTTA: color(189, 114, 74),
  COLOR_LIGHT_LIGHT_TERRACOTTA: color(223, 172, 123),
};

/** Whoever brings a colour names it here from its own file, and enters it with `addEntries(COLORS, …)`. */
export interface Colors extends Record<keyof typeof SHARED_COLORS, Color> {}

/**
 * Fonts, strokes and shadows hold these very objects. So a skin that changes a colour in place recolours all of them.
 */
export const COLORS = SHARED_COLORS as Colors;

/** For a name that comes from data, such as a prefab. */
export const findColor = (name: string): Color | undefined => COLORS[name as keyof Colors];
