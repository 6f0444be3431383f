/*
 * Animates a chest that opens, rests open and shuts by swapping one closed picture for a separate
 * lid and box. The lid's bone hangs on the chest's, so it follows each squash and jump. At rest
 * the three pictures coincide: the lid's bone stands 140 up and its picture 31 below that, which
 * makes the 109 of the others.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { fly } from '../../../kit/burst';

/** Halfway through "open", when the rewards begin to rise. */
const OPENS = 0.4;
/**
 * By now the lid is pressed down to 0.6 of its height, which makes the change to the closed
 * picture less abrupt.
 */
const CLOSES = 0.12;

/**
 * Nine sparks spread from 72 to 208 on either side and rise to 150, 195 or 240. They end at 0.8,
 * together with the chest's own motion.
 */
const sparks = fly(
  Array.from({ length: 9 }, (_, index) => ({
    picture: 'reward_chest_spark_png',
    from: [18 * (index - 4), 0],
    to: [52 * (index - 4), 150 + 45 * (index % 3)],
    start: OPENS,
    seconds: 0.4,
    turn: 90,
    colour: 'ffe680',
  })),
);

/**
 * One key for each slot at the given second; null shows no picture. The closed chest and its two
 * parts are never visible together.
 */
const shown = (second: number, isOpen: boolean) => ({
  shut: { show: [[second, isOpen ? null : 'reward_chest_png']] as const },
  cover: { show: [[second, isOpen ? 'reward_chest_lid_png' : null]] as const },
  box: { show: [[second, isOpen ? 'reward_chest_box_png' : null]] as const },
});

/**
 * Starts in the opposite state and changes at the given second, which must lie after 0 to keep the
 * keys in order. With 0.4 and true, "shut" shows the chest at 0 and nothing from 0.4.
 */
function turns(second: number, isOpen: boolean) {
  const [before, after] = [shown(0, !isOpen), shown(second, isOpen)];
  const join = (slot: keyof typeof before) => ({ show: [...before[slot].show, ...after[slot].show] });
  return { shut: join('shut'), cover: join('cover'), box: join('box') };
}

/** It crouches, jumps and bursts open. */
export default skeleton({
  width: 290,
  height: 290,
  // It stands on its bottom, and the lid turns on the rim of the box.
  bones: { chest: { at: [0, -140] }, lid: { parent: 'chest', at: [0, 140] }, ...sparks.bones },
  slots: {
    cover: { bone: 'lid', picture: 'reward_chest_lid_png', at: [0, -31] },
    box: { bone: 'chest', picture: 'reward_chest_box_png', at: [0, 109] },
    shut: { bone: 'chest', picture: 'reward_chest_png', at: [0, 109] },
    ...sparks.slots,
  },
  animations: {
    open: {
      ...turns(OPENS, true),
      ...sparks.motions,
      chest: {
        scale: [
          [0, [1, 1]],
          [0.26, [1.12, 0.86]],
          [OPENS, [0.94, 1.1], 'out'],
          [0.58, [1.05, 0.95]],
          [2 * OPENS, [1, 1]],
        ],
        move: [
          [0.26, [0, 0]],
          [OPENS, [0, 30], 'out'],
          [0.58, [0, 0], 'in'],
        ],
      },
      lid: {
        scale: [
          [OPENS, [1, 0.6]],
          [0.6, [1, 1], 'overshoot'],
        ],
      },
    },
    idle: {
      ...shown(0, true),
      lid: {
        scale: [
          [0, [1, 1]],
          [1.2, [1, 1.03]],
          [2.4, [1, 1]],
        ],
      },
    },
    close: {
      ...turns(CLOSES, false),
      lid: {
        scale: [
          [0, [1, 1]],
          [CLOSES, [1, 0.6], 'in'],
        ],
      },
      chest: {
        scale: [
          [CLOSES, [1, 1]],
          [0.2, [1.08, 0.9], 'out'],
          [0.36, [1, 1]],
        ],
      },
    },
  },
});
