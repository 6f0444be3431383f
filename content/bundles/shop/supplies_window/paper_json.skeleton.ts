import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

const open: Record<string, Motion> = {
  sheet: {
    scale: [
      [0, [1, 0.9]],
      [0.3, 1, 'out'],
    ],
  },
};
const rest: Record<string, Motion> = {
  sheet: {
    scale: [
      [0, 1],
      [1, 1],
    ],
  },
};

export default skeleton<string, string, string>({
  width: 560,
  height: 230,
  bones: { sheet: {} },
  slots: { sheet: { bone: 'sheet', picture: 'paper_png' } },
  // The sheet has the same shape under the days as beside them.
  animations: { open, animation: rest, open_vert: open, animation_vert: rest },
});
