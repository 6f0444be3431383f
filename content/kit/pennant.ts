/*
 * Draws a pointed flag in the colours it is given, and a green one with a gold star on it.
 */
import { CANDY, type Candy } from './colours';
import { at, fade } from './draw';
import { goldStar } from './star';

/** A flag of the weekly goals, 76 x 96. */
export function pennant({ face, lip }: Candy, edge = '#FFFFFF/.55'): string {
  // 68 x 84 by itself; the stroke adds 4 on each side, and the lip hangs 4 lower, which makes 76 x
  // 96.
  const cloth = 'M-34 -44H34V18L0 40L-34 18Z';
  return [
    at(
      { y: 4 },
      `<path d="${cloth}" fill="${lip}" stroke="${lip}" stroke-width="8" stroke-linejoin="round"/>`,
    ),
    `<path d="${cloth}" fill="${fade(...face)}" stroke="${fade(...face)}" stroke-width="8" stroke-linejoin="round"/>`,
    `<path d="M-30 -40H30V16L0 35L-30 16Z" fill="none" stroke="${fade(edge, '#FFFFFF/.1')}" stroke-width="3" stroke-linejoin="round"/>`,
  ].join('');
}

/** The sign of the weekly points. */
export const pointsPennant = () => pennant(CANDY.green) + at({ y: -8, scale: 0.5 }, goldStar());
