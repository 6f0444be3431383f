import { at, fade, plate, round } from '../draw';

/** Houses that stand in the water. 0, 0 is the water line below the middle of a house. */

interface Paint {
  wall: readonly [string, string];
  shutter: string;
  /** Top, bottom, lines between the rows. */
  roof: readonly [string, string, string];
}

export const PAINTS = {
  coral: { wall: ['#FFF6E2', '#F3DDB8'], shutter: '#2FA7B8', roof: ['#FF9A85', '#E2574F', '#B5403F'] },
  straw: { wall: ['#5CC9CF', '#2E9FB0'], shutter: '#FFF3D2', roof: ['#FFE3A0', '#DDA555', '#B57B35'] },
  sun: { wall: ['#FFD978', '#F2AE45'], shutter: '#C4503F', roof: ['#4FC0C4', '#1F8C9E', '#146C80'] },
  rose: { wall: ['#FFB9A0', '#EE8672'], shutter: '#FFF3D2', roof: ['#F6D592', '#CF9750', '#A87134'] },
} satisfies Record<string, Paint>;

interface House {
  paint: Paint;
  /** The roof shows its gable, not its slope. */
  hasGable?: boolean;
}

/** Without the roof's overhang; the floor stands as high above the water as the legs are long. */
const [WIDTH, LEGS, WALLS, ROOF] = [200, 104, 96, 112];

const WOOD = ['#B97A4A', '#7C4A2D'] as const;

const line = (path: string, paint: string, width: number, opacity = 1) =>
  `<path d="${path}" fill="none" stroke="${paint}" stroke-width="${round(width)}" stroke-linecap="round" opacity="${opacity}"/>`;

/** Posts with their braces, a little darker towards the water, and the light that breaks around their feet. */
function stilts(): string {
  const step = 72;
  const places = [-1.5, -0.5, 0.5, 1.5].map((index) => index * step);
  const braces = places.slice(1).map((x) => `M${x - step} ${-LEGS * 0.85}L${x} ${-LEGS * 0.3}`);
  return [
    line(braces.join(''), '#8A5533', 5),
    ...places.map((x) => plate(x, -LEGS / 2 + 3, 11, LEGS + 6, 4, `fill="${fade(...WOOD)}"`)),
    ...places.map((x) => `<ellipse cx="${round(x)}" cy="4" rx="15" ry="3.5" fill="#FFFFFF" opacity=".55"/>`),
  ].join('');
}

function windowAt(x: number, y: number, size: number, shutter: string): string {
  const wing = (side: number) =>
    plate(side * size * 0.72, 0, size * 0.4, size * 1.16, 4, `fill="${shutter}"`);
  return at(
    { x, y },
    wing(-1),
    wing(1),
    plate(0, 0, size, size * 1.16, size * 0.3, 'fill="#FFFDF0"'),
    plate(0, 1, size * 0.76, size * 0.92, size * 0.22, `fill="${fade('#0C4A5E', '#2C8CA0')}"`),
    line(`M0 ${-size * 0.42}V${size * 0.44}`, '#FFFDF0', size * 0.1),
  );
}

function door(height: number, paint: string): string {
  const width = height * 0.5;
  return [
    plate(0, -height / 2, width + 10, height + 4, width * 0.5, 'fill="#FFFDF0"'),
    plate(0, -height / 2 + 3, width, height, width * 0.44, `fill="${paint}"`),
    `<circle cx="${round(width * 0.26)}" cy="${round(-height * 0.45)}" r="3" fill="#FFE680"/>`,
  ].join('');
}

/** Rows of leaves or shingles, each hanging over the next. */
function rows(from: number, to: number, half: (y: number) => number, colour: string): string {
  let path = '';
  for (let y = from; y < to; y += 21) {
    const edge = half(y) - 3;
    const count = Math.max(2, Math.round(edge / 11));
    const step = (2 * edge) / count;
    path += `M${round(-edge)} ${round(y)}${`q${round(step / 2)} 9 ${round(step)} 0`.repeat(count)}`;
  }
  return line(path, colour, 2.6, 0.45);
}

function slope(paint: Paint): string {
  const [ridge, eaves] = [WIDTH * 0.3, WIDTH * 0.64];
  const half = (y: number) => ridge + (eaves - ridge) * (1 + y / ROOF) ** 1.5;
  const path = `M${-ridge} ${-ROOF}H${ridge}C${ridge + 14} ${-ROOF * 0.5} ${eaves - 26} ${-ROOF * 0.14} ${eaves} 2
    Q0 20 ${-eaves} 2C${-eaves + 26} ${-ROOF * 0.14} ${-ridge - 14} ${-ROOF * 0.5} ${-ridge} ${-ROOF}Z`;
  return [
    `<path d="${path}" fill="${paint.roof[1]}" transform="translate(0 7)"/>`,
    `<path d="${path}" fill="${fade(paint.roof[0], paint.roof[1])}"/>`,
    rows(-ROOF + 24, -6, half, paint.roof[2]),
    plate(0, -ROOF, ridge * 2 + 18, 13, 7, `fill="${paint.roof[0]}"`),
    line(`M${-ridge} ${-ROOF - 2.5}H${ridge}`, '#FFFFFF', 3, 0.5),
  ].join('');
}

/** The front below the roof's edge, which has a wide rim of leaves. */
function gable(paint: Paint): string {
  const eaves = WIDTH * 0.64;
  const rim = `M${-eaves} 4C${-eaves * 0.7} ${-ROOF * 0.22} ${-eaves * 0.3} ${-ROOF * 0.62} 0 ${-ROOF}
    C${eaves * 0.3} ${-ROOF * 0.62} ${eaves * 0.7} ${-ROOF * 0.22} ${eaves} 4`;
  return [
    `<path d="${rim}Z" fill="${fade(paint.wall[1], paint.wall[0])}"/>`,
    `<circle cy="${round(-ROOF * 0.32)}" r="${round(WIDTH * 0.09)}" fill="#FFFDF0"/>`,
    `<circle cy="${round(-ROOF * 0.32 + 1)}" r="${round(WIDTH * 0.064)}" fill="#1B6F84"/>`,
    line(rim, paint.roof[2], 32),
    at({ y: -5 }, line(rim, fade(paint.roof[0], paint.roof[1]), 30)),
    at({ y: -14 }, line(rim, '#FFFFFF', 3, 0.4)),
  ].join('');
}

function veranda(): string {
  const half = WIDTH * 0.6;
  const posts = Array.from({ length: 9 }, (_, index) => (index - 4) * (half / 4.2)).filter(
    (x) => Math.abs(x) > WIDTH * 0.14,
  );
  return [
    ...posts.map((x) => plate(x, -15, 5, 30, 2, 'fill="#9A5F39"')),
    ...[-1, 1].map((side) =>
      plate((side * (half + WIDTH * 0.14)) / 2, -30, half - WIDTH * 0.12, 7, 3, 'fill="#C98A58"'),
    ),
    plate(0, 5, 2 * half + 12, 13, 5, `fill="${WOOD[1]}"`),
    plate(0, 1, 2 * half + 12, 10, 5, `fill="${fade('#E3A972', '#BE7F4C')}"`),
  ].join('');
}

export function stiltHouse({ paint, hasGable }: House): string {
  const boards = Array.from({ length: 11 }, (_, index) => `M${17 * (index - 5)} ${-WALLS}V0`);
  return [
    stilts(),
    at(
      { y: -LEGS },
      plate(0, -WALLS / 2, WIDTH, WALLS + 4, 4, `fill="${fade(...paint.wall)}"`),
      line(boards.join(''), '#7C4A2D', 1.5, 0.16),
      plate(0, -WALLS + 14, WIDTH, 36, 0, `fill="${fade('#3C2D19/.34', '#3C2D19/0')}"`),
      door(WALLS * 0.74, paint.shutter),
      ...[-1, 1].map((side) => windowAt(side * 64, -WALLS * 0.56, 26, paint.shutter)),
      at({ y: -WALLS }, hasGable ? gable(paint) : slope(paint)),
      veranda(),
    ),
  ].join('');
}
