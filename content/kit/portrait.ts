import { type Candy, SHADOW } from './colours';
import { fade, picture, plate, soft } from './draw';

/**
 * The rim round a player's picture, 96 wide around a hole of 72. It is wide enough to hide the corners of a photo that
 * was not rounded.
 */
export function portraitRim({ face, lip }: Candy): string {
  const rim = (y: number, paint: string, more = '') =>
    `<g mask="url(#hole)">${plate(0, y, 88, 88, 20, `fill="${paint}" ${more}`)}</g>`;
  return picture(
    96,
    96,
    [
      `<mask id="hole">${plate(0, 0, 96, 96, 0, 'fill="#FFFFFF"')}${plate(0, 0, 74, 74, 18, 'fill="#000000"')}</mask>`,
      rim(2, SHADOW, `opacity=".3" filter="${soft(1)}"`),
      rim(2, lip),
      rim(-1, fade(...face)),
      plate(0, 0, 74, 74, 18, `fill="none" stroke="${lip}" stroke-width="1.5" opacity=".6"`),
    ].join(''),
  );
}
