import { type Bone, type Motion, type Slot, skeleton } from '../../../../tools/packer/skeleton';
import { stageSlots } from '../../../kit/stage';
import { STAGE } from './measures';

const SECONDS = 3.6;

/** Five in an arch, from the outside in: the middle one lies on top. */
const places = [-2, 2, -1, 1, 0];
const each = <T>(make: (place: number) => T) =>
  Object.fromEntries(places.map((place) => [`star${place + 3}`, make(place)]));

/** One after the other they swell, from left to right. */
const swell = (place: number): Motion => {
  const start = 0.2 + 0.16 * (place + 2);
  return {
    scale: [
      [0, 1],
      [start, 1],
      [start + 0.2, 1.16, 'out'],
      [start + 0.55, 1],
      [SECONDS, 1],
    ],
  };
};

export default skeleton<string, string, string>({
  ...STAGE,
  bones: {
    beach: {},
    ...each(
      (place): Bone => ({
        at: [place * 101 - Math.sign(place) * place ** 2 * 4, 14 - place ** 2 * 12],
        angle: -place * 11,
        scale: 1 - Math.abs(place) * 0.17,
      }),
    ),
  },
  slots: {
    ...stageSlots('beach', 'beach_png', STAGE.width),
    ...Object.fromEntries(
      Object.keys(each(() => 0)).map((bone): [string, Slot] => [bone, { bone, picture: 'star_png' }]),
    ),
  },
  animations: { animation: each(swell) },
});
