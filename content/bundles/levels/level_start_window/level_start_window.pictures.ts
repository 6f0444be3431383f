import { openBox, openLid } from '../../../kit/chest';
import { coin, heap } from '../../../kit/coin';
import { at, glow, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hardLevel } from '../../../kit/levels';
import { rays, spark } from '../../../kit/sparkles';

const chest = at({ y: 48, scale: 2.4 }, openLid(), openBox());
const coins = at({ x: -112, y: 128, scale: 0.8 }, heap(1)) + at({ x: 116, y: 130, scale: 0.8 }, heap(1));
const sign = at({ scale: 2 }, hardLevel('past')) + at({ y: -6 }, thing('trophy', 150));

export default {
  pot_coins_png: picture(
    380,
    340,
    `<circle cy="-10" r="165" fill="${glow('#FFF6B8/.9', '#FFE680/.5@.6', '#FFE680/0')}"/>${chest}${coins}`,
  ),
  // Both reach over the edge of their skeletons, into the window's empty border.
  chest_png: picture(600, 490, chest + coins, { x: -190, y: -130, width: 380, height: 310 }),
  // Spikes as on the map, with what waits at the end of a hard level.
  hard_sign_png: picture(480, 496, sign, { x: -150, y: -155, width: 300, height: 310 }),
  coin_png: picture(74, 76, at({ scale: 0.74 }, coin())),
  rays_png: rays(260, '#FFE680'),
  spark_png: spark(44),
};
