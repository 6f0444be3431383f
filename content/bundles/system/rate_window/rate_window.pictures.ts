/*
 * Draws the beach, in the size that the stars' skeleton takes from the same measures, and the
 * single star picture which that skeleton uses five times.
 */
import { at, picture } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';
import { LIGHTS } from '../../../kit/scene';
import { halfStage } from '../../../kit/stage';
import { STAGE } from './measures';

export default {
  // Stars shine after sunset.
  beach_png: halfStage({ ...STAGE, light: LIGHTS.dusk, sun: 10, shore: -70 }),
  star_png: picture(160, 160, at({ scale: 1.55 }, ICONS.star)),
};
