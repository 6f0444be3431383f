import { color } from '#engine';
import { addEntries } from '../../core/addEntry';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';

const onPaper = (size: number): FontStyle => ({ size, color: COLORS.COLOR_BROWN, name: 'nostroke' });
const onLagoon = (size: number): FontStyle => ({ size, ...ON_ANY_GROUND });
const onRed = (size: number): FontStyle => ({
  ...onLagoon(size),
  stroke: { color: color(160, 32, 44), size: 3 },
});

const SHOP_FONTS = {
  SHOP_WINDOW_HEADER_TEXT: onRed(60),
  SHOP_WINDOW_TABS_TEXT_FONT: onLagoon(40),
  SHOP_WINDOW_TABS_TEXT_FONT_DISABLED: onLagoon(40),
  SHOP_WINDOW_TILE_TITLE: onLagoon(38),
  SHOP_WINDOW_SMALL_TILE_TITLE: onLagoon(34),
  TILE_REWARDS: onPaper(45),
  TILE_REWARDS_HEADER: onPaper(35),
  TILE_SHOP_OFFER_TEXT: onPaper(40),
  PACK_TILE_REWARDS_TEXT: onPaper(40),
  PRODUCT_TILE_LIMIT_TEXT: onLagoon(35),
  SHOPTILE_LEFT: onLagoon(32),
  TILE_SHOP_BADGE_TEXT: onRed(25),
  TILE_SHOP_BADGE_BIG: onRed(46),
};

declare module '../../ui/styles/fonts' {
  interface Fonts extends Record<keyof typeof SHOP_FONTS, FontStyle> {}
}

addEntries(FONTS, SHOP_FONTS);
