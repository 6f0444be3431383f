import { skeleton } from '../../../../tools/packer/skeleton';

export default skeleton({
  width: 700,
  height: 223,
  bones: { logo: {} },
  slots: { logo: { bone: 'logo', picture: 'logo_png' } },
  animations: {
    animation_en: {
      logo: {
        scale: [
          [0, 0.8],
          [0.35, 1, 'overshoot'],
        ],
        alpha: [
          [0, 0],
          [0.15, 1, 'linear'],
        ],
      },
    },
    animation_en_idle: {
      logo: {
        turn: [
          [0, 0],
          [1.5, 0.8],
          [4.5, -0.8],
          [6, 0],
        ],
      },
    },
  },
});
