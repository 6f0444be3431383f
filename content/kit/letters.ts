import { IVORY } from './colours';
import { fade, plate } from './draw';

export const TILE = 92;

export interface TileLook {
  face: readonly [string, string];
  lip: string;
}

/** An open letter's tile. The letter stands 7 above its middle. */
export function tile({ face, lip }: TileLook = IVORY): string {
  return [
    plate(0, 0, 92, 92, 19, `fill="${lip}"`),
    plate(0, -3.5, 92, 85, 19, `fill="${fade(...face)}"`),
    plate(
      0,
      -3.5,
      87,
      80,
      16.5,
      `fill="none" stroke="${fade('#FFFFFF', '#FFFFFF/.2@.6', '#FFFFFF/0')}" stroke-width="3"`,
    ),
  ].join('');
}

/** A cell whose letter is not found yet: sunk into the water. */
export function hollow(): string {
  const rim = fade('#05384B/.9', '#05384B/0@.3', '#8FE6EA/.3@.7', '#A9F0F0/.9');
  return [
    plate(0, 0, 92, 92, 19, `fill="${fade('#084A62', '#0B5872@.2', '#0F6A86')}"`),
    plate(0, 0, 88, 88, 17, `fill="none" stroke="${rim}" stroke-width="4"`),
  ].join('');
}
