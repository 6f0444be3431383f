import { skeleton } from '../../../../tools/packer/skeleton';

/** A coin in a cell. It glints now and then, so that one can think. */
export default skeleton({
  width: 66,
  height: 68,
  bones: { coin: {}, glint: { at: [-15, 17] } },
  slots: {
    coin: { bone: 'coin', picture: 'coin_png' },
    glint: { bone: 'glint', picture: 'coin_glint_png', colour: 'ffffff00' },
  },
  animations: {
    fadein: {
      coin: {
        alpha: [
          [0, 0],
          [0.3, 1],
        ],
      },
    },
    shine: {
      coin: {
        scale: [
          [0, 1],
          [0.25, 1.05],
          [0.55, 1],
          [4, 1],
        ],
      },
      glint: {
        scale: [
          [0, 0.2],
          [0.25, 0.85, 'out'],
          [0.55, 0.2],
          [4, 0.2],
        ],
        turn: [
          [0, 0],
          [0.55, -60],
          [4, -60],
        ],
        alpha: [
          [0, 0],
          [0.12, 1],
          [0.4, 1],
          [0.55, 0],
          [4, 0],
        ],
      },
    },
    fadeout: {
      coin: {
        alpha: [
          [0, 1],
          [0.25, 0],
        ],
      },
    },
  },
});
