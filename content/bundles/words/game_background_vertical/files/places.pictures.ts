/*
 * Joins the upright tour pictures with two beaches.
 */
import { levelBeach } from '../../../../kit/beaches';
import { drawTour } from '../../../../kit/places/tour';
import { LIGHTS } from '../../../../kit/scene';

/**
 * The beaches come last, so theirs wins where a key occurs twice.
 */
export default {
  ...drawTour('upright'),
  background_hard: levelBeach(LIGHTS.dusk),
  background_bonus: levelBeach(LIGHTS.golden, [{ kind: 'hibiscus', x: 735, y: 1488, size: 1 }]),
};
