/*
 * Draws the feature's pictures as vector shapes, keyed by frame name. The prefabs ask for these
 * names, the lock's skeleton uses one as its slot picture, and the goal list names the icons, so a
 * renamed key has to change in those places too. Small helpers give the goal icons and the day
 * flags a common canvas.
 */
import { barFill, barHollow } from '../../../kit/bars';
import { chest, openBox, openLid } from '../../../kit/chest';
import { CANDY, IVORY } from '../../../kit/colours';
import { CONCH_CUP } from '../../../kit/dailyCup';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { float } from '../../../kit/fishing';
import { ICONS } from '../../../kit/icons';
import { tile } from '../../../kit/letters';
import { pennant, pointsPennant } from '../../../kit/pennant';
import { tickBadge } from '../../../kit/tickBadge';
import { beachBag, card, hollow } from '../../../kit/wares';

/**
 * The canvas stays at 84 by 84 while the scale adapts to the shape: 0.74 by default, 0.84 for the
 * letter tile and 0.68 for the coin.
 */
const icon = (shapes: string, scale = 0.74) => picture(84, 84, at({ scale }, shapes));
/**
 * Passes its arguments on to pennant unchanged, so the four flags differ in look but share one
 * size and can replace each other without a shift.
 */
const flag = (...look: Parameters<typeof pennant>) => picture(74, 94, at({ scale: 0.93 }, pennant(...look)));
const GREY = { face: ['#C9D3D6', '#9AA9AE'], lip: '#6C7D83' } as const;

/**
 * In pictures built from several shapes the later ones cover the earlier. The claim button starts
 * with its lip, puts the face over it a little off centre, so that an edge of the lip stays in
 * sight, and ends with a pale stripe. The attention badge is 38 wide, and the flag prefab centres
 * its number at 19.
 */
export default {
  wg_flag_open_png: flag(CANDY.green),
  wg_flag_current_png: flag(CANDY.purple, '#FFFFFF'),
  wg_flag_close_png: flag(CANDY.sand),
  wg_flag_close_current_png: flag(GREY, '#FFFFFF'),
  wg_line_png: picture(32, 8, plate(0, 0, 32, 7, 3.5, `fill="${fade(...CANDY.wood.face)}"`)),
  wg_attention_png: picture(
    38,
    38,
    `<circle r="17" fill="${fade(...CANDY.red.face)}" stroke="#FFFFFF" stroke-width="3"/>`,
  ),

  wg_goal_bg1_png: card(96, ['#FFFFFF', IVORY.face[0]], IVORY.lip),
  wg_goal_bg1_completed_png: card(96, ['#F4FFDF', '#DDF5B4'], CANDY.green.face[1]),
  wg_goal_bg2_png: hollow('#F7E7C3'),
  wg_goal_bg2_completed_png: hollow('#C4E995'),
  wg_claim_png: picture(
    72,
    48,
    plate(0, 0, 70, 46, 20, `fill="${CANDY.green.lip}"`) +
      plate(0, -3, 70, 40, 18, `fill="${fade(...CANDY.green.face)}"`) +
      plate(0, -15, 52, 5, 2.5, 'fill="#FFFFFF" opacity=".4"'),
  ),
  wg_checkmark_png: tickBadge(60),
  wg_magnifier_png: picture(48, 48, at({ scale: 0.46 }, ICONS.magnifier)),
  wg_lock_png: picture(64, 64, thing('lock', 62)),

  wg_bar_bg_png: barHollow(38),
  wg_bar_png: barFill('green', 38),
  wg_points_png: picture(80, 100, pointsPennant()),
  wg_prize_png: picture(110, 110, chest()),
  wg_prize_open_png: picture(150, 140, openLid() + openBox()),

  wg_login_png: icon(thing('island', 108)),
  wg_purchase_png: icon(beachBag()),
  wg_levels_png: icon(ICONS.star),
  wg_words_png: icon(thing('book', 104)),
  wg_letter_png: icon(tile(CANDY.gold), 0.84),
  wg_extra_png: icon(ICONS.cookie),
  wg_hint_png: icon(ICONS.bulb),
  wg_coins_png: icon(ICONS.coin, 0.68),
  wg_butterfly_png: icon(thing('butterfly', 108)),
  wg_lightning_png: icon(ICONS.lightning),
  wg_float_png: icon(at({ turn: 20 }, float())),
  wg_cup_png: icon(CONCH_CUP, 0.8),
  wg_hard_png: icon(thing('trophy', 104)),
};
