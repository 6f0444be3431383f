/*
 * Builds tables of colours, decorators and fonts, which index.ts merges into the live ones. Each
 * table feeds the next while the module loads: colours go into decorators, decorators into the
 * font helpers, and those fill SPARE_FONTS. The declarations must therefore keep this order.
 */
import { type Color, color } from '#engine';
import { COLORS } from '../../ui/styles/colors';
import type { FontStyle } from '../../ui/styles/fonts';
import { PALETTE, TITLE_STROKE } from './palette';

/** The skin's look for views that this game does not have. A prefab may name any of it. */

export const SPARE_COLORS = {
  SHOP_STROKE_COLOR: color(110, 59, 29),
  SHOP_SHADOW_COLOR: color(60, 45, 25, 110),
  ORANGE_BROWN_TEXT_COLOR: color(184, 98, 10),
  LIGHT_BROWN_COLOR_2: color(168, 98, 47),
};

/**
 * Depth is given as a positive number and stored as a negative height: a depth of 3 becomes {
 * width: 0, height: -3 }.
 */
const drop = (shade: Color, depth: number) => ({ color: shade, direction: { width: 0, height: -depth } });

export const SPARE_DECORATORS = {
  SHOP_STROKE: { color: SPARE_COLORS.SHOP_STROKE_COLOR, size: 2 },
  SHOP_SHADOW: drop(SPARE_COLORS.SHOP_SHADOW_COLOR, 2),
  TITLE_TEXT_SHADOW: drop(TITLE_STROKE.color, 3),
  GAME_MESSAGE_STROKE: { color: COLORS.WHITE, size: 3 },
  GAME_MESSAGE_SHADOW: drop(SPARE_COLORS.SHOP_SHADOW_COLOR, 4),
};

/**
 * The light fonts hold these very objects, so a change made inside one shows in all of them.
 */
const { SHOP_STROKE, SHOP_SHADOW, TITLE_TEXT_SHADOW } = SPARE_DECORATORS;

const dark = (size: number): FontStyle => ({ size, color: COLORS.DARK_TEXT_COLOR, name: 'nostroke' });
const light = (size: number): FontStyle => ({
  size,
  color: COLORS.WHITE,
  stroke: SHOP_STROKE,
  shadow: SHOP_SHADOW,
});
/**
 * The spread has to come first: stroke and shadow then replace those of light, while size and
 * white colour stay.
 */
const title = (size: number): FontStyle => ({
  ...light(size),
  stroke: TITLE_STROKE,
  shadow: TITLE_TEXT_SHADOW,
});

/**
 * In index.ts these come before the skin's main fonts, so a name present in both takes its value
 * from there.
 */
export const SPARE_FONTS: Record<string, FontStyle> = {
  DARK_TEXT: dark(40),
  BONUS_WORKER_WINDOW_TIMER_TEXT: dark(36),
  CLANS_ROW_NAME_TEXT: dark(36),
  CLAN_CHANGE_EMBLEM_TEXT: dark(30),
  CLAN_CHAT_PHRASE: dark(30),
  EXPEDITION_WINDOW_TEXT: dark(40),
  FBCONNECT_WINDOW_TEXT: dark(40),
  HERODETAILS_TEXT: dark(32),
  NOADS_BONUS_TEXT: dark(36),
  PACKWINDOW_TEXT: dark(40),
  SHOP_LIVES_PRODUCT_TILE_DESCRIPTION_TEXT: dark(28),
  SHOP_WINDOW_LIVES_TEXT: dark(36),
  TERMS_WINDOW_TEXT: dark(30),
  TOURNAMENT_PLAYER_TEXT: dark(30),
  UNITFAMILY_TITLE: dark(40),
  UNIT_PROB: dark(28),
  LIGHT_TEXT: light(40),
  EXTRABAR_ICON_TEXT: light(28),
  LEVELUPWINDOW_REWARD_TEXT: light(44),
  LEVELUPWINDOW_VALUE_TEXT: light(90),
  MENUBAR_LEVEL_TEXT: light(34),
  MENUBAR_PROGRESS_TEXT: light(28),
  PROLONG_BUTTON_AMOUNT_TEXT: light(40),
  REWARD_WINDOW_REWARDS_TEXT: light(56),
  SHOP_USER_GOLD_TEXT: light(40),
  TILE_SHOP_COINS_OFFER: light(44),
  UNITSSHOP_BOTTOM_TIMER: light(32),
  UNITSSHOP_CART_AMOUNT: light(30),
  LEVELUPWINDOW_TITLE_TEXT: title(60),
  LIGHT_TITLE_TEXT: title(50),
  LIGHT_TITLE_TEXT_DISABLED: { ...dark(50), color: PALETTE.LIGHT_TEXT_DISABLED_COLOR },
  RACE_WINDOW_MAIN_TITLE_TEXT: title(60),
};
