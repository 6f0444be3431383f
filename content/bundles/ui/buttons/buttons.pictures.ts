import { CANDY, type CandyName } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';
import { magnifier } from '../../../kit/magnifier';
import { button, SHADOW_ROOM, slab } from '../../../kit/slab';

/**
 * Buttons are stretched across by two columns and down by their middle third, from 80 high to 120: the corners must
 * nearly fit into the outer thirds.
 */
const big = (colour: CandyName, pressed = false) => button(110, 100, colour, { pressed, radius: 30 });
const small = (colour: CandyName, pressed = false) => button(88, 72, colour, { pressed });
/** Beside an input field, as low as the field is. */
const field = (colour: CandyName, pressed = false) => button(72, 60, colour, { pressed, radius: 14 });
const round = (colour: CandyName, pressed = false) => button(100, 106, colour, { pressed, radius: 60 });

/** White, so that a login's own colours stand on it. */
function plain(pressed = false): string {
  const look = { face: ['#FFFFFF', '#E3F0F7'], lip: '#8FB1C7', pressed } as const;
  const shapes = slab({ width: 100, height: 81, radius: 30, lip: 7 }, look);
  return picture(110, 100, shapes, { x: -55, y: -40.5 - SHADOW_ROOM.top, width: 110, height: 100 });
}

/** The sunk plate at the bottom is for the price or the number that is left. */
const pricePlate = plate(0, 23, 126, 38, 19, `fill="${fade('#0C3560', '#15508C')}" opacity=".92"`);
const booster = (colour: CandyName, pressed = false) =>
  button(150, 120, colour, { pressed, sign: pricePlate });

/** Points to the right; the texts on it are short. */
function triangle(colour: CandyName, pressed = false): string {
  const { face, lip } = CANDY[colour];
  const shape = 'M-30 -34Q-30 -44 -20 -40L32 -8Q40 0 32 8L-20 40Q-30 44 -30 34Z';
  const edge = 'stroke-width="8" stroke-linejoin="round"';
  const sunk = pressed ? 5 : 0;
  return picture(
    100,
    110,
    [
      `<path d="${shape}" fill="${lip}" stroke="${lip}" ${edge} transform="translate(0 ${7})"/>`,
      `<path d="${shape}" fill="${face[1]}" stroke="${face[1]}" ${edge} transform="translate(0 ${sunk})"/>`,
      `<path d="${shape}" fill="${pressed ? face[1] : fade(...face)}" transform="translate(0 ${sunk})"/>`,
      `<path d="M-22 -32L24 -4" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" opacity="${pressed ? 0.2 : 0.6}" transform="translate(0 ${sunk})"/>`,
    ].join(''),
    { x: -50, y: -50 - SHADOW_ROOM.top, width: 100, height: 110 },
  );
}

export default {
  button_png: big('green'),
  button_on_png: big('green', true),
  button_disabled_png: big('sand'),
  blue_button_png: big('blue'),
  blue_button_on_png: big('blue', true),
  red_button: big('red'),
  red_button_on: big('red', true),
  purple_button_png: big('purple'),
  purple_button_on_png: big('purple', true),

  small_button: small('green'),
  small_button_on: small('green', true),
  small_blue_button: small('blue'),
  small_blue_button_on: small('blue', true),
  small_button_off: small('sand'),

  field_green_button: field('green'),
  field_green_button_on: field('green', true),
  field_blue_button: field('blue'),
  field_blue_button_on: field('blue', true),
  field_button_off: field('sand'),

  sign_in_button_png: plain(),
  sign_in_button_on_png: plain(true),

  timer_button: big('blue'),
  timer_button_on: big('blue', true),

  booster_button_png: booster('blue'),
  booster_button_on_png: booster('blue', true),
  booster_button_disabled_png: button(150, 120, 'sand'),

  blue_round_button: round('blue'),
  blue_round_button_on: round('blue', true),
  green_triangular_button: triangle('green'),
  green_triangular_button_on: triangle('green', true),
  green_triangular_button_off: triangle('sand'),

  open_letter_png: picture(88, 88, magnifier()),
};
