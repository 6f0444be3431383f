/*
 * Animates one picture on one bone: idle holds it at full size, while jump pops it up past full
 * size and spins it until 0.9.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 84,
  height: 84,
  bones: { cookie: {} },
  slots: { cookie: { bone: 'cookie', picture: 'cookie_png' } },
  animations: {
    idle: { cookie: { scale: [[0, 1]] } },
    jump: {
      cookie: {
        scale: [
          [0, 0.3],
          [0.2, 1.15, 'out'],
          [0.35, 1],
        ],
        turn: [
          [0, 0],
          [0.9, -320, 'linear'],
        ],
      },
    },
  },
});
