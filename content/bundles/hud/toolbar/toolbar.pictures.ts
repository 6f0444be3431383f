/*
 * Draws the toolbar's ground, its two label plates and the icons of its buttons. Each icon is a
 * shared drawing brought to fit the same square of 90, so the scales vary with the size at which
 * the drawing was made.
 */
import { CANDY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { ICONS } from '../../../kit/icons';
import { album } from '../../../kit/stickers';
import { wovenBox } from '../../../kit/wovenBox';

const icon = (shapes: string) => picture(90, 90, shapes);
/**
 * The face is 4 smaller than the edge both ways, which leaves a rim of 2 all round.
 */
const label = (edge: string, ...face: string[]) =>
  picture(
    48,
    34,
    plate(0, 0, 46, 33, 17, `fill="${edge}"`) + plate(0, 0, 42, 29, 15, `fill="${fade(...face)}"`),
  );

/**
 * The ground's face is 4 shorter than the pale plate behind it and 2 lower, so the rim shows along
 * the top only.
 */
export default {
  label_bg: label('#8FE6EA', ...LAGOON),
  reward_bg: label('#FFE680', '#9A3A0C', '#BC4E12'),
  toolbar_bg_png: picture(
    120,
    130,
    plate(0, 0, 118, 128, 34, 'fill="#8FE6EA" opacity=".5"') +
      plate(0, 2, 118, 124, 34, `fill="${fade(...LAGOON)}"`),
  ),
  toolbar_mail_icon_png: icon(thing('envelope', 86)),
  toolbar_dailybonus_icon_png: icon(at({ y: 16, scale: 0.42 }, wovenBox(CANDY.blue))),
  toolbar_leader_board_icon_png: icon(thing('medal', 86)),
  toolbar_weekly_goals_png: icon(thing('target', 84)),
  toolbar_rewarded_video_icon_png: icon(at({ scale: 0.84 }, ICONS.video)),
  toolbar_stickers_book_png: icon(at({ scale: 0.84 }, album())),
  toolbar_friend_balloon_png: icon(thing('balloon', 86)),
};
