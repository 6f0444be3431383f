/*
 * Draws the pictures for levels on the map: ordinary discs, larger hard and bonus ones, and a
 * glow. Each kind has a past, a current and a future picture, which the level skeleton picks by
 * name.
 */
import { picture } from '../../../kit/draw';
import { bonusLevel, hardLevel, levelDisc, levelGlow } from '../../../kit/levels';

const big = (shapes: string) => picture(148, 160, shapes);

export default {
  level_glow_png: picture(168, 168, levelGlow()),
  level_past_png: picture(118, 128, levelDisc('past')),
  level_current_png: picture(136, 146, levelDisc('current')),
  level_future_png: picture(118, 128, levelDisc('future')),
  level_hard_past_png: big(hardLevel('past')),
  level_hard_current_png: big(hardLevel('current')),
  level_hard_future_png: big(hardLevel('future')),
  level_bonus_past_png: big(bonusLevel('past')),
  level_bonus_current_png: big(bonusLevel('current')),
  level_bonus_future_png: big(bonusLevel('future')),
};
