import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

const swing: Motion = {
  turn: [
    [0, -5],
    [1.5, 5],
    [3, -5],
  ],
};

/** Fir twigs with baubles for one corner of a window, and baubles in snow for the opposite one. */
export default skeleton<string, string, string>({
  width: 240,
  height: 180,
  bones: { corner: {}, baubles: { at: [-10, 50] } },
  slots: {
    fir: { bone: 'corner', picture: 'xmas_fir_png' },
    baubles: { bone: 'baubles', picture: 'xmas_baubles_png', at: [0, -40] },
    snow: { bone: 'corner', picture: 'xmas_snow_png', at: [0, -55] },
  },
  animations: {
    up_left: { baubles: swing, snow: { show: [[0, null]] } },
    down_right: { baubles: { ...swing, move: [[0, [40, -25]]] }, fir: { show: [[0, null]] } },
  },
});
