/*
 * Draws the reward icons in a large and a small size, along with the plate they lie on. Several
 * names share one drawing, so a change to the coin shows under gold, coin and shop names alike.
 */
import { LAGOON } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { float } from '../../../kit/fishing';
import { ICONS, type IconName } from '../../../kit/icons';
import { pointsPennant } from '../../../kit/pennant';
import { cardBack, fan, icon as fitIcon, jokerIcon } from '../../../kit/stickers';

/**
 * Scales by size over 112, so 130 enlarges a drawing to about 1.16 and 60 shrinks it to about
 * 0.54.
 */
const icon = (name: IconName, size: number) => picture(size, size, at({ scale: size / 112 }, ICONS[name]));
const large = (name: IconName) => icon(name, 130);
const small = (name: IconName) => icon(name, 60);

/** What was won lies on it. */
const plate = `<circle r="85" fill="${fade(...LAGOON)}" stroke="#FFE27A" stroke-width="5"/>`;

/**
 * The plate's circle with its stroke measures 175 across, which just fits the picture of 176.
 */
export default {
  reward_plate_png: picture(176, 176, plate),
  reward_gold_png: large('coin'),
  gold_small_png: small('coin'),
  reward_coin_png: large('coin'),
  coin_small_png: small('coin'),
  shop_coin_png: small('coin'),
  reward_exp_png: large('star'),
  reward_exp_small_png: small('star'),
  simple_star_png: large('star'),
  boosters_common_small_png: small('boosters'),
  hint_icon_png: large('bulb'),
  open_letter_icon_png: large('magnifier'),
  noads_png: large('noAds'),
  stickers_png: fitIcon(130, fan([cardBack(), cardBack()], 18)),
  stickers_joker_png: jokerIcon(130),
  weekly_goal_points_png: picture(104, 130, at({ scale: 1.3 }, pointsPennant())),
  reward_shovel_png: picture(110, 130, at({ scale: 1.15, turn: 20 }, float())),
  shuffle: large('shuffle'),
  shuffle_small: small('shuffle'),
};
