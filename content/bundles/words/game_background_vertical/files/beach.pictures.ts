import { levelBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

/** The jar stands in the left corner, the boosters stand on the shore: between them and the board the sea is free. */
export default {
  background: levelBeach(LIGHTS.morning, [
    { kind: 'island', x: 110, y: 965, size: 1 },
    { kind: 'sailboat', x: 700, y: 955, size: 0.75 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
  background_2: levelBeach(LIGHTS.noon, [
    { kind: 'sailboat', x: 130, y: 960, size: 0.9 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
  background_hard: levelBeach(LIGHTS.dusk, [{ kind: 'island', x: 700, y: 965, size: 1, mirrored: true }]),
  background_bonus: levelBeach(LIGHTS.golden, [
    { kind: 'island', x: 120, y: 965, size: 1 },
    { kind: 'hibiscus', x: 735, y: 1500, size: 1 },
  ]),
};
