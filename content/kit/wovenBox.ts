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

const SHADE = `fill="${fade('#FFFFFF/.3', '#FFFFFF/0@.3', '#8A4F16/0@.5', '#8A4F16/.34')}"`;

/** The daily gift without lid and ribbon, 190 x 140. */
export function basket(): string {
  return [
    `<ellipse cy="57" rx="88" ry="9" fill="${SHADOW}" opacity=".38" filter="${soft(3)}"/>`,
    plate(0, 2, 164, 116, 18, 'fill="#B8772A"'),
    plate(0, -2, 164, 110, 16, 'fill="#D9953A"'),
    weave(6, 4, -36),
    plate(0, -2, 164, 110, 16, SHADE),
    // In the shade of the lid.
    plate(0, -47, 160, 20, 4, `fill="${fade('#7A4312/.6', '#7A4312/0')}"`),
  ].join('');
}

/** Down the front of the basket. */
export const strap = ({ face, lip }: Candy) =>
  plate(0, -2, 30, 110, 2, `fill="${fade(`${lip}@0`, `${face[0]}@.2`, face[1])}"`);

/** 196 x 110 with the bow that lies on it. */
export function wovenLid(): string {
  return [
    plate(0, 27, 188, 44, 14, 'fill="#B8772A"'),
    plate(0, 22, 188, 40, 14, 'fill="#E2A94E"'),
    weave(7, 1, 22),
    plate(0, 22, 188, 40, 14, SHADE),
  ].join('');
}

export function bow(ribbon: Candy): string {
  return plate(0, 24, 34, 44, 4, `fill="${fade(...ribbon.face)}"`) + loops(ribbon);
}

/** With its knot at 0, 0. */
export function loops({ face, lip }: Candy): string {
  const loop = (side: number) =>
    at(
      { y: 2, scale: [side, 1] },
      `<path d="M0 0C14 -44 62 -50 60 -20C58 2 24 4 0 0Z" fill="${fade(...face)}" stroke="${lip}" stroke-width="3" stroke-linejoin="round"/>`,
      `<path d="M10 -5C22 -24 42 -28 42 -17C40 -8 24 -5 10 -5Z" fill="${lip}" opacity=".6"/>`,
      '<path d="M22 -30C32 -38 46 -38 51 -29" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".55"/>',
    );
  return [
    loop(1),
    loop(-1),
    plate(0, -2, 28, 24, 10, `fill="${fade(...face)}" stroke="${lip}" stroke-width="3"`),
  ].join('');
}

/** The whole box, the middle of its basket at 0, 0. */
export const wovenBox = (ribbon: Candy) => basket() + strap(ribbon) + at({ y: -76 }, wovenLid(), bow(ribbon));
