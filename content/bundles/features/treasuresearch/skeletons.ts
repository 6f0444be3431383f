/*
 * Builds the skeletons of the fish, the float, the chests and the light out of bones, slots and
 * timed keys. Bursts made with `fly` come as bones, slots and motions: the first two are merged
 * into the skeleton, the motions only into the animations that should show them. Animation names
 * and lengths matter outside: `cell.ts` plays the float's by name and waits for their ends.
 */
import { type Key, type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';
import { CELL } from './measures';

/** Evenly spaced keys. */
function keys<T>(seconds: number, ...values: T[]): Key<T>[] {
  // Divides the time by the gaps between values, so the first falls at 0 and the last at
  // `seconds`: `keys(2.4, -2, 2, -2)` gives 0, 1.2 and 2.4. It needs at least two values, since
  // one would divide 0 by 0.
  return values.map((value, index) => [(seconds * index) / (values.length - 1), value]);
}

const sparks = (count: number, radius: number, size: number, start = 0) =>
  fly(
    around(count, radius, (to) => ({
      picture: 'spark_png',
      to,
      start,
      seconds: 0.7,
      size,
      turn: 90,
      colour: 'ffe680',
    })),
  );

export function fish(picture: string, columns: number, rows: number) {
  // Radius and size grow with the rows: a fish of two rows throws its sparks 260 far at size 1.6.
  const burst = sparks(9, 130 * rows, 0.8 * rows);
  // The body's bone is raised by 30 per row and its picture lowered by as much, so the picture
  // stays centred but turns about a point above its middle. The light starts transparent and only
  // `glow` shows it. `idle` ends at the angle it began with, so that it loops without a jerk.
  return skeleton<string, string, string>({
    width: CELL * columns,
    height: CELL * rows,
    bones: { light: {}, body: { at: [0, 30 * rows] }, ...burst.bones },
    slots: {
      light: { bone: 'light', picture: 'shine_png', scale: 2.2 * rows, colour: 'fff0a000' },
      body: { bone: 'body', picture, at: [0, -30 * rows] },
      ...burst.slots,
    },
    animations: {
      still: { body: { turn: [[0, 0]] } },
      idle: { body: { turn: keys(2.4, -2, 2, -2) } },
      found: {
        body: { turn: keys(0.9, 0, 14, -14, 12, -10, 6, 0), scale: keys(0.9, 1, 1.2, 1.1, 1) },
        ...burst.motions,
      },
      glow: {
        body: { scale: keys(0.7, 1, 1.25, 1) },
        light: { alpha: keys(0.8, 0, 1, 1, 0) },
        ...burst.motions,
      },
    },
  });
}

/** The float in the water of a cell. */
export function swimmingFloat() {
  const drops = fly(around(9, 110, (to) => ({ picture: 'drop', to, seconds: 0.5, size: 1.1 })));
  // The ring stays small and unseen until `start`, then appears at once and fades as it widens.
  // With 0.14 it is gone at 0.69, just inside the 0.7 seconds of `animation_low`; a later start
  // would lengthen that animation and the wait in `cell.ts`.
  const ripple = (start: number): Motion => ({
    scale: [
      [0, 0.2],
      [start, 0.2],
      [start + 0.55, 1.25, 'out'],
    ],
    alpha: [
      [0, 0],
      [start + 0.01, 0.9, 'jump'],
      [start + 0.55, 0],
    ],
  });
  // Turns plain heights into vertical moves: five values over 0.7 seconds fall 0.175 apart.
  const heights = (seconds: number, ...values: number[]) => keys(seconds, ...values.map((y): Pair => [0, y]));
  const ring = (bone: string) => ({ bone, picture: 'ripple', colour: 'ffffff00' });
  // In `animation_high` moves and turns have ten values each, so they stay in step, about 0.156
  // seconds apart. The last drop, to -22, begins at about 1.24, and the shrinking from 1.25 goes
  // with it, so the float seems to be pulled down.
  return skeleton<string, string, string>({
    width: CELL,
    height: CELL,
    bones: { inner: {}, outer: {}, float: {}, ...drops.bones },
    slots: {
      inner: ring('inner'),
      outer: ring('outer'),
      float: { bone: 'float', picture: 'float', at: [0, 14] },
      ...drops.slots,
    },
    animations: {
      animation_low: {
        float: { move: heights(0.7, 0, -14, 6, -4, 0), turn: keys(0.7, 0, 10, -6, 0) },
        outer: ripple(0),
        inner: ripple(0.14),
        ...drops.motions,
      },
      // It is nibbled at, and pulled under at the bite.
      animation_high: {
        float: {
          move: heights(1.4, 0, -14, 6, 0, -12, 2, -14, 4, 10, -22),
          turn: keys(1.4, 0, 10, -6, 0, -18, 14, -20, 16, 0, 24),
          scale: [
            [0, 1],
            [1.25, 1],
            [1.4, 0.75],
          ],
        },
        outer: ripple(0),
        inner: ripple(0.6),
        ...drops.motions,
      },
      fadeout: {
        float: { scale: keys(0.3, 0.9, 1.15, 0.4), move: heights(0.3, 0, 50), alpha: keys(0.3, 1, 1, 0) },
        outer: { scale: keys(0.3, 0.3, 1), alpha: keys(0.3, 0.9, 0) },
      },
    },
  });
}

/** In five skins, "chest1" to "chest5". `scale` is that of its pictures. */
export function chest(scale: number) {
  // The sparks start at 0.6 seconds, the moment at which `open` swaps the closed chest for the
  // open one; the two times must change together.
  const burst = sparks(12, 100 * scale, 0.7 * scale, 0.6);
  // These names must match the pictures made in `chests.ts`.
  const look = (number: number) => ({
    closed: `chest${number}_closed`,
    lid: `chest${number}_lid`,
    box: `chest${number}_box`,
  });
  const first = look(1);
  // Shows the closed chest until `second`, then lid and box in its place. Zero is a case of its
  // own: one key per slot, a chest that is open from the start, as `idle_open` and `reward` need.
  const swap = (second: number): Record<string, Motion> => ({
    closed: {
      alpha: second
        ? [
            [0, 1],
            [second, 0, 'jump'],
          ]
        : [[0, 0]],
    },
    lid: {
      alpha: second
        ? [
            [0, 0],
            [second, 1, 'jump'],
          ]
        : [[0, 1]],
    },
    box: {
      alpha: second
        ? [
            [0, 0],
            [second, 1, 'jump'],
          ]
        : [[0, 1]],
    },
  });
  // The chest shakes for 0.5 seconds and is squashed to 0.82 of its height at 0.58, so the swap at
  // 0.6 is hidden in the movement. It then stretches and settles at 1.
  const open = {
    ...swap(0.6),
    ...burst.motions,
    chest: {
      turn: keys(0.5, 0, 7, -7, 8, -8, 0),
      scale: [
        [0, 1],
        [0.4, 1],
        [0.58, [1.15, 0.82]],
        [0.72, [0.92, 1.18], 'out'],
        [1, 1, 'overshoot'],
      ],
    },
  } satisfies Record<string, Motion>;
  // The slot of the rays starts transparent, so the alpha key is needed to show them at all.
  const shining: Motion = {
    turn: [
      [0, 0],
      [2, 30, 'linear'],
    ],
    alpha: [[0, 1]],
  };
  // The bone sits 42 below the middle, near the chest's foot, so shaking and squashing work from
  // there. The slots make up for it: at scale 1 the closed chest ends at 0, the lid at 20 and the
  // box at -10, which are the middles of the areas drawn in `chests.ts`.
  return skeleton<string, string, string>({
    width: 110 * scale,
    height: 100 * scale,
    bones: { rays: {}, chest: { at: [0, -42 * scale] }, ...burst.bones },
    slots: {
      rays: { bone: 'rays', picture: 'rays_png', scale: 2.5, colour: 'ffffff00' },
      closed: { bone: 'chest', picture: first.closed, at: [0, 42 * scale] },
      lid: { bone: 'chest', picture: first.lid, at: [0, 62 * scale], colour: 'ffffff00' },
      box: { bone: 'chest', picture: first.box, at: [0, 32 * scale], colour: 'ffffff00' },
      ...burst.slots,
    },
    skins: Object.fromEntries([1, 2, 3, 4, 5].map((number) => [`chest${number}`, look(number)])),
    animations: {
      idle_close: { closed: { alpha: [[0, 1]] } },
      idle_open: swap(0),
      open,
      open_chest: {
        ...open,
        rays: {
          alpha: [
            [0, 0],
            [0.6, 0],
            [0.8, 1],
          ],
        },
      },
      reward: { ...swap(0), rays: shining },
    },
  });
}

/** The light that a full photograph sends to the chest. */
export function explosion() {
  // Pulse and quarter turn both last 0.5 seconds, and the light ends at the scale it began with.
  return skeleton({
    width: 100,
    height: 100,
    bones: { light: {}, star: {} },
    slots: {
      light: { bone: 'light', picture: 'shine_png', colour: 'ffd23f' },
      star: { bone: 'star', picture: 'spark_png', scale: 1.5 },
    },
    animations: {
      animation: {
        light: { scale: keys(0.5, 0.9, 1.2, 0.9) },
        star: {
          turn: [
            [0, 0],
            [0.5, 90, 'linear'],
          ],
        },
      },
    },
  });
}
