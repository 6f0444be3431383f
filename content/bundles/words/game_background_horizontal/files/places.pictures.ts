/*
 * Joins the wide tour pictures with two beaches.
 */
import { wideLevelBeach } from '../../../../kit/beaches';
import { drawTour } from '../../../../kit/places/tour';
import { LIGHTS } from '../../../../kit/scene';

/**
 * The beaches come last, so theirs wins where a key occurs twice.
 */
export default {
  ...drawTour('wide'),
  background_hard: wideLevelBeach(LIGHTS.dusk),
  background_bonus: wideLevelBeach(LIGHTS.golden, [{ kind: 'shell', x: 1570, y: 1040, size: 0.7 }]),
};
