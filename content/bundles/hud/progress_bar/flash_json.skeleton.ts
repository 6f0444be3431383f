import { skeleton } from '../../../../tools/packer/skeleton';

/** A light that runs along a full bar; the bar moves it. */
export default skeleton({
  width: 80,
  height: 60,
  bones: { light: {} },
  slots: { light: { bone: 'light', picture: 'bar_flash_png', colour: 'ffffff00' } },
  animations: {
    animation: {
      light: {
        alpha: [
          [0, 0],
          [0.1, 1],
          [0.3, 1],
          [0.4, 0],
        ],
      },
    },
  },
});
