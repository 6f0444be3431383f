/*
 * Draws a banner of an island with a balloon and a sailboat. Shapes are listed from back to front;
 * the inner plate leaves 6 units of frame on each side.
 */
import { afloat } from '../../../kit/afloat';
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';

export default {
  banner: picture(
    560,
    280,
    [
      plate(0, 0, 556, 276, 44, 'fill="#D29C58"'),
      plate(0, 0, 544, 264, 38, `fill="${fade('#8FD8F2', '#FFF1C9@.55', '#5CC4F5@.56', '#1C7A93')}"`),
      at({ x: 0, y: 0 }, afloat('island', 230)),
      at({ x: -180, y: -40 }, thing('balloon', 120)),
      at({ x: 185, y: 35 }, afloat('sailboat', 110)),
    ].join(''),
  ),
};
