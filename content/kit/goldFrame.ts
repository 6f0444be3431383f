import { CANDY } from './colours';
import { at, fade, glow, picture, plate } from './draw';

const SIZE = 160;

/** A sprig of three leaves that grows out of an upper corner, to the right and down. */
function sprig(): string {
  const { face, lip } = CANDY.gold;
  const leaf = (turn: number, scale: number) =>
    at(
      { turn, scale },
      `<path d="M3 0Q20 -14 46 0Q20 14 3 0Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="2.5" stroke-linejoin="round"/>`,
    );
  return leaf(4, 0.86) + leaf(86, 0.86) + leaf(45, 1);
}

/** The panel of a subscriber's or a VIP's window, to be stretched: velvet in a rim of gold. `shade` lies along its top. */
export function goldFrame([shade, ground]: readonly [string, string]): string {
  const { face, lip } = CANDY.gold;
  const inside = (inset: number, paint: string) =>
    plate(0, -4, SIZE - 2 * inset, SIZE - 10 - 2 * inset, 58 - inset, paint);
  return picture(
    SIZE,
    SIZE,
    [
      plate(0, 1, SIZE - 2, SIZE - 2, 57, `fill="${lip}"`),
      inside(1, `fill="${fade(`${face[0]}@0`, `${face[1]}@.4`)}"`),
      inside(3.5, `fill="none" stroke="${fade('#FFFFFF/.95', '#FFFFFF/.25@.3')}" stroke-width="3"`),
      inside(15, `fill="${lip}"`),
      inside(18, `fill="${fade(`${shade}@0`, `${ground}@.3`)}"`),
      ...[1, -1].map((side) => at({ x: -side * 54, y: -51, scale: [side, 1] }, sprig())),
    ].join(''),
  );
}

/** Lies on the whole panel: the light falls from above and leaves the corners dark. */
export const velvetLight = (colour: string) =>
  picture(
    120,
    120,
    `<ellipse cy="-8" rx="59" ry="51" fill="${glow(`${colour}/.85`, `${colour}/.5@.45`, `${colour}/0`)}"/>`,
  );
