/*
 * Builds the one-shot flash used for both the goals and the buy button; callers choose only its
 * size and animation name.
 */
import { type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { around, fly } from '../../../kit/burst';

/** A golden light that swells once behind something of about this size, and glints that fly out of it. */
export function flash(animation: string, [width, height]: Pair) {
  // The glints reach 70 past each edge: for a flash of 300 by 100, a point with x 1000 lands at
  // 150 + 70 = 220. Starts cycle through 0, 0.03, 0.06 and 0.09, so the last glint ends at 0.79,
  // before the light has faded at 0.85.
  const glints = fly(
    around(10, 1000, ([x, y], index) => ({
      picture: 'glint_png',
      to: [(x * (width / 2 + 70)) / 1000, (y * (height / 2 + 70)) / 1000],
      start: 0.03 * (index % 4),
      seconds: 0.7,
      turn: 90,
      colour: 'F6A21B',
    })),
  );
  return skeleton<string, string, string>({
    width,
    height,
    bones: { light: {}, ...glints.bones },
    slots: {
      light: {
        bone: 'light',
        picture: 'light_png',
        scale: [1 + width / 80, 1 + height / 80],
        colour: 'FFD24A00',
      },
      ...glints.slots,
    },
    skins: { yellow: { light: 'light_png' } },
    animations: {
      [animation]: {
        light: {
          scale: [
            [0, 0.4],
            [0.4, 1, 'out'],
          ],
          alpha: [
            [0, 0],
            [0.15, 1],
            [0.45, 1],
            [0.85, 0],
          ],
        },
        ...glints.motions,
      },
    },
  });
}
