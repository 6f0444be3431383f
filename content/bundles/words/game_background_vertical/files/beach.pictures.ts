import { levelBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

/**
 * The jar stands in the left corner. The boosters stand on the shore, and a banner lifts them into the sea: what floats
 * there keeps to the inside of them, or it would seem to grow out of their pictures.
 */
export default {
  background: levelBeach(LIGHTS.morning, [
    { kind: 'island', x: 255, y: 965, size: 1 },
    { kind: 'sailboat', x: 570, y: 955, size: 0.75 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
  background_2: levelBeach(LIGHTS.noon, [
    { kind: 'sailboat', x: 250, y: 960, size: 0.9 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
  background_hard: levelBeach(LIGHTS.dusk, [{ kind: 'island', x: 570, y: 965, size: 1, mirrored: true }]),
  background_bonus: levelBeach(LIGHTS.golden, [
    { kind: 'island', x: 255, y: 965, size: 1 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
};
