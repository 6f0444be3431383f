import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 1110,
  height: 1110,
  bones: { stall: { at: [0, -100] }, awning: { at: [0, 490] }, sign: { at: [0, 485] } },
  boxes: {
    slot_title: { at: [0, 490], size: [480, 100] },
    slot_lots: { at: [0, -76], size: [932, 670] },
    slot_description: { at: [0, -490], size: [940, 70] },
  },
  slots: {
    stall: { bone: 'stall', picture: 'stall_png' },
    awning: { bone: 'awning', picture: 'awning_png', at: [0, -92] },
    sign: { bone: 'sign', picture: 'sign_png' },
  },
  animations: {
    open: {
      awning: {
        scale: [
          [0, [1, 0.2]],
          [0.5, 1, 'overshoot'],
        ],
      },
    },
    idle: {
      awning: {
        scale: [
          [0, 1],
          [1.4, [1, 1.04]],
          [2.8, 1],
        ],
      },
    },
  },
});
