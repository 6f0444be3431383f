import { around } from '../../../kit/burst';
import { sparks } from '../../../kit/stickerMotions';

/** A fountain out of the torn pack. */
export default sparks(
  300,
  around(14, 220, ([x, y], index) => ({
    picture: 'spark_png',
    from: [x / 3, 160],
    to: [x, 520 + y],
    start: 0.14 + index * 0.015,
    seconds: 0.6,
    turn: 140,
    colour: 'ffe27a',
  })),
);
