import { skeleton } from '../../../../tools/packer/skeleton';

/** The box is that of the thing in front, which would hide rays of its own size. */
export default skeleton({
  width: 240,
  height: 240,
  bones: { size: {}, rays: { parent: 'size', scale: 2.86 } },
  slots: { rays: { bone: 'rays', picture: 'rays_yellow_png' } },
  skins: {
    yellow: { rays: 'rays_yellow_png' },
    white: { rays: 'rays_white_png' },
    blue: { rays: 'rays_blue_png' },
  },
  animations: {
    open: {
      size: {
        scale: [
          [0, 0.2],
          [0.45, 1, 'overshoot'],
        ],
      },
      rays: {
        turn: [
          [0, -30],
          [0.45, 0, 'out'],
        ],
        alpha: [
          [0, 0],
          [0.25, 1],
        ],
      },
    },
    idle: {
      rays: {
        turn: [
          [0, 0],
          [24, 360, 'linear'],
        ],
      },
      size: {
        scale: [
          [0, 1],
          [3, 1.05],
          [6, 1],
        ],
      },
    },
    close: {
      size: {
        scale: [
          [0, 1],
          [0.3, 0.4, 'in'],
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
