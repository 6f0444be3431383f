/*
 * Describes the parcel on a day's card as a box, a lid, a tick and sparks. The card picks idle,
 * selected or bought as its resting look, and plays open once when the parcel is delivered.
 */
import { type Key, type Motion, skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Each has its skin; the boat brings the same parcel on all of them. */
const DAYS = [1, 2, 3, 4, 5, 6, 7];

/**
 * The nearer to the middle, the higher a spark flies: x of 20 rises to 90, x of -70 only to 40.
 */
const sparks = fly(
  [-70, -30, 20, 65].map((x) => ({
    picture: 'spark_png',
    to: [x, 110 - Math.abs(x)],
    start: 0.3,
    seconds: 0.5,
    colour: 'FFD24A',
  })),
);
/**
 * A single key at 0 holds the value for the whole animation.
 */
const still = <T>(value: T): Key<T>[] => [[0, value]];
const closed: Record<string, Motion> = {
  tick: { alpha: still(0) },
  lid: { alpha: still(1) },
  box: { alpha: still(1) },
};

/**
 * The lid hangs on the box and so shares its shaking and swelling. In open everything turns on
 * 0.3: the shaking ends, the lid lifts and the sparks start; the tick fades in from 0.6 while the
 * lid fades out.
 */
export default skeleton<string, string, string>({
  width: 130,
  height: 130,
  bones: { box: {}, lid: { parent: 'box' }, tick: { at: [0, 4] }, ...sparks.bones },
  slots: {
    box: { bone: 'box', picture: 'box_png' },
    lid: { bone: 'lid', picture: 'lid_png' },
    tick: { bone: 'tick', picture: 'tick_png' },
    ...sparks.slots,
  },
  skins: Object.fromEntries(DAYS.map((day) => [`day${day}`, { box: 'box_png', lid: 'lid_png' }])),
  animations: {
    idle: closed,
    selected: {
      ...closed,
      box: {
        scale: [
          [0, 1],
          [0.1, [1.12, 0.9]],
          [0.35, 1.05, 'overshoot'],
        ],
      },
    },
    bought: { lid: { alpha: still(0) }, box: { alpha: still(0.55) }, tick: { alpha: still(1) } },
    open: {
      box: {
        turn: [
          [0, 0],
          [0.08, 8],
          [0.16, -8],
          [0.24, 6],
          [0.3, 0],
        ],
        scale: [
          [0, 1],
          [0.3, 1.25],
          [0.8, 1],
        ],
      },
      lid: {
        move: [
          [0, [0, 0]],
          [0.3, [0, 0]],
          [0.65, [30, 80], 'out'],
        ],
        turn: [
          [0, 0],
          [0.3, 0],
          [0.65, -35],
        ],
        alpha: [
          [0, 1],
          [0.5, 1],
          [0.7, 0],
        ],
      },
      tick: {
        alpha: [
          [0, 0],
          [0.6, 0],
          [0.7, 1],
        ],
        scale: [
          [0.6, 0.2],
          [0.85, 1, 'overshoot'],
        ],
      },
      ...sparks.motions,
    },
  },
});
