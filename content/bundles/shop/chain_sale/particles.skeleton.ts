/*
 * Builds a lot-sized skeleton of sparks at four corners: glints play while the lot rests, and one
 * burst serves both opening and closing. Both sets start from the same corner list, so moving a
 * corner shifts them together.
 */
import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { type Flight, fly } from '../../../kit/burst';
import { LOT } from './measures';

const CORNERS: Pair[] = [
  [-170, 100],
  [175, -85],
  [150, 110],
  [-165, -80],
];

const sparks = (prefix: string, make: (corner: Pair, index: number) => Omit<Flight, 'picture'>) =>
  fly(
    CORNERS.map((corner, index) => ({ picture: 'spark_png', turn: 70, ...make(corner, index) })),
    prefix,
  );

/**
 * Corners start at 0, 0.6, 1.2 and 1.8 s while a flight lasts 0.7, so neighbours overlap by 0.1.
 */
const glints = sparks('glint', ([x, y], index) => ({
  from: [x, y],
  to: [x, y + 8],
  start: index * 0.6,
  seconds: 0.7,
}));
/**
 * The corner [-170, 100] flies from [-85, 50] to [-195.5, 125].
 */
const burst = sparks('burst', ([x, y]) => ({
  from: [x / 2, y / 2],
  to: [x * 1.15, y * 1.25],
  seconds: 0.45,
  size: 1.5,
}));

export default skeleton<string, string, string>({
  ...LOT,
  bones: { ...glints.bones, ...burst.bones },
  slots: { ...glints.slots, ...burst.slots },
  // A lot has the same shape in the column as in the row.
  animations: {
    animation: glints.motions,
    animation_vertical: glints.motions,
    open: burst.motions,
    open_vertical: burst.motions,
    close: burst.motions,
    close_vertical: burst.motions,
  },
});
