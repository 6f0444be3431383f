import { type Candy, SHADOW } from './colours';
import { at, fade, plate, soft } from './draw';

/** Strips of palm leaf, over and under. */
function weave(columns: number, rows: number, top: number): string {
  return Array.from({ length: columns * rows }, (_, index) => {
    const [column, row] = [index % columns, Math.floor(index / columns)];
    const isOver = (column + row) % 2 === 0;
    const paint = isOver ? fade('#FFF6D6', '#F7DC9A') : fade('#F0C672', '#E2A94E');
    const [width, height] = isOver ? [27, 21] : [21, 25];
    return plate(25 * (column - (columns - 1) / 2), top + 24 * row, width, height, 6, `fill="${paint}"`);
  }).join('');
}

/** The daily gift without its lid, 190 x 140. */
export function wovenBox({ face }: Candy): string {
  return [
    `<ellipse cy="56" rx="84" ry="8" fill="${SHADOW}" opacity=".3" filter="${soft(3)}"/>`,
    plate(0, 2, 164, 116, 18, 'fill="#B8772A"'),
    plate(0, -2, 164, 110, 16, 'fill="#D9953A"'),
    weave(6, 4, -36),
    plate(0, -2, 30, 110, 2, `fill="${fade(...face)}"`),
  ].join('');
}

/** With its bow, 196 x 110. */
export function wovenLid({ face, lip }: Candy): string {
  const loop = (side: number) =>
    at(
      { y: 2, scale: [side, 1] },
      `<path d="M0 0C14 -44 62 -50 60 -20C58 2 24 4 0 0Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="3" stroke-linejoin="round"/>`,
      `<path d="M10 -5C22 -24 42 -28 42 -17C40 -8 24 -5 10 -5Z" fill="${lip}" opacity=".6"/>`,
    );
  return [
    plate(0, 27, 188, 44, 14, 'fill="#B8772A"'),
    plate(0, 22, 188, 40, 14, 'fill="#E2A94E"'),
    weave(7, 1, 22),
    plate(0, 24, 34, 44, 4, `fill="${fade(...face)}"`),
    loop(1),
    loop(-1),
    plate(0, -2, 28, 24, 10, `fill="${fade(...face)}" stroke="${lip}" stroke-width="3"`),
  ].join('');
}
