/*
 * Builds two skeletons, a chest and a group of clouds. The chest swaps one shut picture for a
 * separate lid and box while it is open, and the swap, the squash and the sparks share the same
 * two times.
 */
import { type Pair, skeleton } from '../../tools/packer/skeleton';
import { fly } from './burst';

/**
 * The pictures change at the deepest squash, and the sparks start with it.
 */
const OPENS = 0.08;
/**
 * The shut picture returns here, just before the closing squash at 1.78.
 */
const CLOSES = 1.7;

/** The chest of a bonus level: it breathes, and snaps open for the coins. */
export function bonusChest(scale: number) {
  // At scale 1 they end at x -90, -45, 0, 45 and 90, by turns 100 and 130 high.
  const sparks = fly(
    Array.from({ length: 5 }, (_, index) => ({
      picture: 'bonus_spark_png',
      to: [45 * scale * (index - 2), scale * (100 + 30 * (index % 2))],
      start: OPENS,
      seconds: 0.5,
      turn: 90,
      colour: 'ffe680',
    })),
  );
  // Null shows nothing, so the shut chest passes its pictures the other way round.
  const whileOpen = (picture: string | null, otherwise: string | null) =>
    ({
      show: [
        [0, otherwise],
        [OPENS, picture],
        [CLOSES, otherwise],
      ],
    }) as const;
  // The bone lies at the bottom edge, so a squash leaves the foot in place.
  return skeleton({
    width: 220 * scale,
    height: 200 * scale,
    bones: { chest: { at: [0, -100 * scale], scale }, ...sparks.bones },
    slots: {
      cover: { bone: 'chest', picture: 'bonus_chest_lid_png', at: [0, 84] },
      box: { bone: 'chest', picture: 'bonus_chest_box_png', at: [0, 84] },
      shut: { bone: 'chest', picture: 'bonus_chest_png', at: [0, 84] },
      ...sparks.slots,
    },
    animations: {
      animation: {
        cover: { show: [[0, null]] },
        box: { show: [[0, null]] },
        shut: { show: [[0, 'bonus_chest_png']] },
        chest: {
          scale: [
            [0, 1],
            [1.2, [0.98, 1.04]],
            [2.4, 1],
          ],
        },
      },
      open: {
        cover: whileOpen('bonus_chest_lid_png', null),
        box: whileOpen('bonus_chest_box_png', null),
        shut: whileOpen(null, 'bonus_chest_png'),
        ...sparks.motions,
        chest: {
          scale: [
            [0, 1],
            [OPENS, [1.1, 0.88]],
            [0.22, [0.95, 1.08], 'out'],
            [0.4, 1],
            [CLOSES, 1],
            [1.78, [1.08, 0.9], 'out'],
            [1.9, 1],
          ],
        },
      },
    },
  });
}

/** Clouds that drift a little, from back to front. */
export function bonusClouds([width, height]: Pair, clouds: readonly { at: Pair; scale: number }[]) {
  // Bones, slots and motions must agree on these names.
  const each = <T>(make: (cloud: (typeof clouds)[number], index: number) => T) =>
    Object.fromEntries(clouds.map((cloud, index) => [`cloud${index}`, make(cloud, index)]));
  // Even clouds drift right, odd ones left, and all are back at 4.
  return skeleton({
    width,
    height,
    bones: each((cloud) => cloud),
    slots: each((_, index) => ({ bone: `cloud${index}`, picture: 'bonus_cloud_png' })),
    animations: {
      animation: each((_, index) => ({
        move: [
          [0, [0, 0]],
          [2, [index % 2 ? -7 : 7, 0]],
          [4, [0, 0]],
        ] as const,
      })),
    },
  });
}
