import { skeleton } from '../../../../tools/packer/skeleton';

/** Circles over the wheel and waits there for the choice of a letter. */
export default skeleton({
  width: 210,
  height: 210,
  bones: { magnifier: { at: [-52, 52] } },
  slots: { magnifier: { bone: 'magnifier', picture: 'magnifier_png', at: [52, -52] } },
  animations: {
    keypad: {
      magnifier: {
        scale: [
          [0, 1],
          [0.3, 1.06],
          [0.6, 1],
        ],
      },
    },
    idle: {
      magnifier: {
        turn: [
          [0, 0],
          [0.9, 7],
          [1.8, 0],
        ],
        move: [
          [0, [0, 0]],
          [0.9, [0, 8]],
          [1.8, [0, 0]],
        ],
      },
    },
  },
});
