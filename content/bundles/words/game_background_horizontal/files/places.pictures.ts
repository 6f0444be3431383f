import { wideLevelBeach } from '../../../../kit/beaches';
import { drawTour } from '../../../../kit/places/tour';
import { LIGHTS } from '../../../../kit/scene';

export default {
  ...drawTour('wide'),
  background_hard: wideLevelBeach(LIGHTS.dusk, [{ kind: 'island', x: 1600, y: 818, size: 1 }]),
  background_bonus: wideLevelBeach(LIGHTS.golden, [
    { kind: 'island', x: 840, y: 818, size: 1 },
    { kind: 'shell', x: 1570, y: 1040, size: 0.7 },
  ]),
};
