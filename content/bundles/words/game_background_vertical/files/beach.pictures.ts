import { levelBeach } from '../../../../kit/beaches';
import { type Decor, LIGHTS } from '../../../../kit/scene';

const flower: Decor = { kind: 'hibiscus', x: 735, y: 1500, size: 1 };

/** The word that is joined stands before the sea, from shore to shore: nothing may float there and look out behind it. */
export default {
  background: levelBeach(LIGHTS.morning, [flower]),
  background_2: levelBeach(LIGHTS.noon, [flower]),
  background_hard: levelBeach(LIGHTS.dusk),
  background_bonus: levelBeach(LIGHTS.golden, [flower]),
};
