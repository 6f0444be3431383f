/*
 * Offers a small burst, `single`, and a larger one, `multiple`, each over a fading light. All four
 * skins name the same light picture.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/**
 * Both sets are spread into the same bones and slots, where equal keys would overwrite each other,
 * hence a different second argument for each.
 */
const few = fly(
  around(6, 62, (to, index) => ({
    picture: 'spark_png',
    to,
    seconds: 0.45,
    size: 0.75,
    start: (index % 2) * 0.05,
  })),
  'few',
);
/**
 * Four staggered starts stretch this burst to 0.77 seconds, against 0.5 for the small one.
 */
const many = fly(
  around(14, 92, (to, index) => ({
    picture: 'spark_png',
    to,
    seconds: 0.5,
    size: index % 3 ? 0.6 : 0.95,
    start: (index % 4) * 0.09,
  })),
  'many',
);
/**
 * Takes the duration so that each burst can have its own fade.
 */
const light = (seconds: number) => ({
  light: {
    scale: [
      [0, 0.3],
      [seconds, 1.1, 'out'],
    ] as const,
    alpha: [
      [0, 0.8],
      [seconds, 0],
    ] as const,
  },
});

/** Round the icon of a counter that has just received something. */
export default skeleton<string, string, string>({
  width: 200,
  height: 200,
  bones: { light: {}, ...few.bones, ...many.bones },
  slots: {
    light: { bone: 'light', picture: 'shine_png', colour: 'ffe68000' },
    ...few.slots,
    ...many.slots,
  },
  skins: {
    yellow: { light: 'shine_png' },
    white: { light: 'shine_png' },
    blue: { light: 'shine_png' },
    green: { light: 'shine_png' },
  },
  animations: {
    single: { ...light(0.35), ...few.motions },
    multiple: { ...light(0.5), ...many.motions },
  },
});
