import { at, glow, picture } from '../../../kit/draw';
import { ICONS } from '../../../kit/icons';

/** Five in an arch, from the outside in: the middle one lies on top. */
const stars = [-2, 2, -1, 1, 0].map((place) =>
  at(
    {
      x: place * 112 - Math.sign(place) * place ** 2 * 4,
      y: place ** 2 * 11 - 10,
      turn: place * 11,
      scale: 1.4 - Math.abs(place) * 0.22,
    },
    ICONS.star,
  ),
);

export default {
  stars_png: picture(
    520,
    200,
    `<ellipse rx="250" ry="100" fill="${glow('#FFE680/.8', '#FFE680/0')}"/>${stars.join('')}`,
  ),
};
