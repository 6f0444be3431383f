import { skeleton } from '../../../../tools/packer/skeleton';
import { CARD } from '../../../kit/stickers';

/** The glint tells a rare sticker also where gold and pearl look alike. */
export default skeleton({
  ...CARD,
  bones: { frame: {}, glint: { at: [-84, 104] } },
  slots: {
    frame: { bone: 'frame', picture: 'gold_frame_png' },
    glint: { bone: 'glint', picture: 'spark_png' },
  },
  animations: {
    animation: {
      glint: {
        scale: [
          [0, 0.8],
          [1.6, 0.8],
          [2, 1.3],
          [2.4, 0.8],
        ],
        turn: [
          [0, 0],
          [1.6, 0],
          [2.4, 90],
        ],
      },
    },
  },
});
