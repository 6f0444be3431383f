import { skeleton } from '../../../../tools/packer/skeleton';

/** Behind the rewards of the lot that is next. They stand side by side, so the rays are wider than high. */
export default skeleton({
  width: 360,
  height: 190,
  bones: { size: {}, rays: { parent: 'size' } },
  slots: { rays: { bone: 'rays', picture: 'rays_png', scale: [2.6, 2.6] } },
  animations: {
    open: {
      size: {
        scale: [
          [0, [0.3, 0.2]],
          [0.45, [1, 0.48], 'overshoot'],
        ],
      },
      rays: {
        alpha: [
          [0, 0],
          [0.25, 1],
        ],
      },
    },
    animation: {
      size: {
        scale: [
          [0, [1, 0.48]],
          [3, [1.04, 0.5]],
          [6, [1, 0.48]],
        ],
      },
      rays: {
        turn: [
          [0, 0],
          [24, 360, 'linear'],
        ],
      },
    },
    close: {
      size: {
        scale: [
          [0, [1, 0.48]],
          [0.3, [0.4, 0.2], 'in'],
        ],
      },
      rays: {
        alpha: [
          [0, 1],
          [0.3, 0],
        ],
      },
    },
  },
});
