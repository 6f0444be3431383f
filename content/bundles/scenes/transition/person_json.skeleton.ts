import { skeleton } from '../../../../tools/packer/skeleton';
import { HOP } from '../../../kit/hop';

/** Penna hops in front of the closed curtain while the next scene loads. */
export default skeleton({
  width: 330,
  height: 460,
  bones: { hero: { at: [0, -222] } },
  slots: { hero: { bone: 'hero', picture: 'curtain_hero_png', at: [0, 222] } },
  animations: {
    open: {
      hero: {
        scale: [
          [0, 0],
          [0.2, 0],
          [0.5, 1, 'overshoot'],
        ],
      },
    },
    idle: { hero: HOP },
    close: {
      hero: {
        scale: [
          [0, 1],
          [0.2, 0, 'in'],
        ],
      },
    },
  },
});
