/*
 * Draws an alarm clock and the hollow slot it is shown on in the last chance window.
 */
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { hollow } from '../../../kit/wares';

/**
 * Drawn upright above the centre and then turned by 36 degrees, so -1 and 1 give the left and the
 * right bell.
 */
const bell = (side: number) =>
  at(
    { turn: 36 * side },
    `<path d="M-32 -76A32 30 0 0 1 32 -76Z" fill="${fade(...CANDY.gold.face)}" stroke="${CANDY.gold.lip}" stroke-width="4" stroke-linejoin="round"/>`,
    plate(0, 80, 16, 30, 8, `fill="${CANDY.red.lip}"`),
  );

/**
 * Hours 0, 3, 6 and 9 get marks twice as long as the rest.
 */
const hours = Array.from({ length: 12 }, (_, hour) =>
  at({ turn: 30 * hour }, plate(0, -49, 4, hour % 3 ? 5 : 10, 2, `fill="${IVORY.lip}"`)),
);

/**
 * Later shapes cover earlier ones: the bells come first so that the rim hides their feet.
 */
const clock = [
  bell(-1),
  bell(1),
  `<circle cy="4" r="76" fill="${CANDY.red.lip}"/>`,
  `<circle r="75" fill="${fade(...CANDY.red.face)}"/>`,
  `<circle r="59" fill="${fade(...IVORY.face)}"/>`,
  ...hours,
  '<path d="M0 -28V0L-19 -36" stroke="#562F21" stroke-width="7" stroke-linecap="round" stroke-linejoin="round" fill="none"/>',
  `<circle r="8" fill="${CANDY.red.face[1]}"/>`,
];

export default {
  last_chance_clock: picture(210, 220, at({ y: 10, turn: -8 }, ...clock)),
  lcm_trop_bgslot: hollow('#F7E0B0'),
};
