/*
 * Draws the window's frame, its light and a crown between two palm branches.
 */
import { at, glow, picture } from '../../../kit/draw';
import { goldFrame, velvetLight } from '../../../kit/goldFrame';
import { LEAVES } from '../../../kit/palms';
import { royalCrown } from '../../../kit/royalCrown';

/**
 * The leaf starts at the origin and points right, so a turn swings it about its stem.
 */
const leaf = (fill: string) =>
  `<path d="M0 0Q26 -22 68 0Q26 22 0 0Z" fill="${fill}"/><path d="M6 0H46" stroke="${LEAVES[0]}" stroke-width="2.5" stroke-linecap="round" opacity=".5"/>`;

/** Grows from under the crown to the right, and bends upwards. */
const branch = [5, 4, 3, 2, 1, 0]
  .map((index) =>
    at(
      { x: 46 + 38 * index, y: 58 - 1.9 * index ** 2, turn: -6 * index, scale: 1 - 0.05 * index },
      index === 5 ? leaf(LEAVES[2]) : '',
      at({ turn: 26 }, leaf(LEAVES[1])),
      at({ turn: -38 }, leaf(LEAVES[2])),
    ),
  )
  .join('');

/**
 * In the crown picture later shapes cover earlier ones: the crown hides where the branches start,
 * and the scale of -1 mirrors the right branch to the left.
 */
export default {
  veil_png: goldFrame(['#31104D', '#4C1A72']),
  light_png: velvetLight('#9A45CC'),
  crown_png: picture(
    620,
    190,
    [
      `<ellipse rx="190" ry="95" fill="${glow('#FFE680/.6', '#FFE680/.2@.5', '#FFE680/0')}"/>`,
      branch,
      at({ scale: [-1, 1] }, branch),
      at({ y: 4, scale: 1.9 }, royalCrown()),
    ].join(''),
  ),
};
