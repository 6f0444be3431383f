/*
 * Lights five sparks in turn, starting 0.5 s apart; each stays in place, as from equals to.
 */
import { around } from '../../../kit/burst';
import { sparks } from '../../../kit/stickerMotions';

export default sparks(
  200,
  around(5, 150, (to, index) => ({
    picture: 'spark_png',
    from: to,
    to,
    start: index * 0.5,
    seconds: 0.7,
    turn: 60,
  })),
);
