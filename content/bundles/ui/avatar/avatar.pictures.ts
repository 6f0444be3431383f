/*
 * Draws one portrait rim in two colours, so the frames share their shape.
 */
import { CANDY, IVORY } from '../../../kit/colours';
import { portraitRim } from '../../../kit/portrait';

export default {
  avatar_frame: portraitRim(IVORY),
  // The player's own.
  avatar_frame2: portraitRim(CANDY.purple),
};
