/*
 * Draws the round buttons in pairs, at rest and pressed, all 84 by 90 so that a swap moves
 * nothing. The coloured ones go through the shared button; the transparent ones are rings built
 * here, whose pressed state is only a stronger white, 0.35 instead of 0.12.
 */
import type { CandyName } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';

/**
 * Shared by both kinds, so the question mark sits alike.
 */
const sign = at({ scale: 0.95, y: -2 }, SIGNS.question);
const help = (colour: CandyName, pressed = false, on = sign) =>
  button(84, 90, colour, { pressed, radius: 60, sign: on });

/** For title plates: only a ring, so that it does not compete with the title. */
const ring = (opacity: number) =>
  picture(
    84,
    90,
    [
      `<circle r="36" fill="${fade('#7C1B26/.5', '#7C1B26/.3')}"/>`,
      `<circle r="34" fill="#FFFFFF" opacity="${opacity}"/>`,
      '<circle r="34" fill="none" stroke="#FFE0A8" stroke-width="4"/>',
      sign,
    ].join(''),
  );

export default {
  help_button_png: help('blue'),
  help_button_on_png: help('blue', true),
  help_button_light_png: help('lagoon'),
  help_button_light_on_png: help('lagoon', true),
  help_button_return_png: help('blue', false, SIGNS.turnBack),
  help_button_return_on_png: help('blue', true, SIGNS.turnBack),
  help_button_transparent_png: ring(0.12),
  help_button_transparent_on_png: ring(0.35),
};
