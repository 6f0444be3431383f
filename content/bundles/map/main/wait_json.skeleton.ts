import { skeleton } from '../../../../tools/packer/skeleton';

/** Shown while something loads: the quill runs along its line and back. */
export default skeleton({
  width: 300,
  height: 200,
  bones: { line: { at: [0, -40] }, quill: { at: [0, -40] } },
  slots: {
    line: { bone: 'line', picture: 'wait_line_png' },
    quill: { bone: 'quill', picture: 'wait_quill_png', at: [28, 52] },
  },
  animations: {
    idle: {
      quill: {
        move: [
          [0, [-120, 0]],
          [0.2, [-80, 10]],
          [0.4, [-40, -6]],
          [0.6, [0, 10]],
          [0.8, [40, -6]],
          [1, [80, 10]],
          [1.2, [120, 0]],
          [1.8, [-120, 0]],
        ],
        turn: [
          [0, 8],
          [0.2, -6],
          [0.4, 8],
          [0.6, -6],
          [0.8, 8],
          [1, -6],
          [1.2, 8],
          [1.5, -14],
          [1.8, 8],
        ],
      },
    },
  },
});
