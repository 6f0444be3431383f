/*
 * Lets the tick of a taken lot spring from a tenth to full size in 0.3 seconds.
 */
import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 72,
  height: 72,
  bones: { tick: {} },
  slots: { tick: { bone: 'tick', picture: 'tick_png' } },
  animations: {
    open: {
      tick: {
        scale: [
          [0, 0.1],
          [0.3, 1, 'overshoot'],
        ],
      },
    },
  },
});
