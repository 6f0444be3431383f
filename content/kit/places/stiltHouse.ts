/*
 * Puts a house together from small parts, drawn about their own 0, 0 and moved into place by `at`.
 * `stiltHouse` looks up a set of colours, draws the legs, then lifts the rest by `LEGS`, so that 0
 * becomes the floor and the roof sits at `-WALLS`. Later parts cover earlier ones: the roof hides
 * the top of the wall, and the veranda its foot.
 */
import { at, fade, plate, round } from '../draw';

/** Houses that stand in the water, 260 wide. 0, 0 is the water line below the middle of a house. */

interface Paint {
  wall: readonly [string, string];
  shutter: string;
  /** Top, bottom, lines between the rows. */
  roof: readonly [string, string, string];
}

/**
 * `satisfies` checks the entries yet keeps their names, so a new entry becomes a valid `colour` of
 * `stiltHouse` by itself.
 */
const PAINTS = {
  white: { wall: ['#FFF6E2', '#F3DDB8'], shutter: '#2FA7B8', roof: ['#FF9A85', '#E2574F', '#B5403F'] },
  blue: { wall: ['#5CC9CF', '#2E9FB0'], shutter: '#FFF3D2', roof: ['#FFE3A0', '#DDA555', '#B57B35'] },
  yellow: { wall: ['#FFD978', '#F2AE45'], shutter: '#C4503F', roof: ['#4FC0C4', '#1F8C9E', '#146C80'] },
  rose: { wall: ['#FFB9A0', '#EE8672'], shutter: '#FFF3D2', roof: ['#F6D592', '#CF9750', '#A87134'] },
} satisfies Record<string, Paint>;

/** The floor stands as high above the water as the legs are long. */
const [WIDTH, LEGS, WALLS] = [200, 104, 96];

const line = (path: string, paint: string, width: number, opacity = 1) =>
  `<path d="${path}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" opacity="${opacity}"/>`;

/** Posts with their braces, and the light that breaks around their feet. */
function stilts(): string {
  // With `LEGS` at 104 a post is 110 high around -49, so it goes from the floor at -104 to 6 below
  // the water line, where the foam lies over its foot.
  const places = [-108, -36, 36, 108];
  return [
    '<ellipse cy="8" rx="150" ry="13" fill="#0F6A74" opacity=".2"/>',
    line('M-108 -88L-36 -30M-36 -88L36 -30M36 -88L108 -30', '#8A5533', 5),
    ...places.map((x) => plate(x, 3 - LEGS / 2, 11, LEGS + 6, 4, `fill="${fade('#B97A4A', '#7C4A2D')}"`)),
    ...places.map((x) => `<ellipse cx="${x}" cy="4" rx="15" ry="3.5" fill="#FFFFFF" opacity=".55"/>`),
  ].join('');
}

const pane = (shutter: string) =>
  [
    plate(-19, 0, 10, 30, 4, `fill="${shutter}"`),
    plate(19, 0, 10, 30, 4, `fill="${shutter}"`),
    plate(0, 0, 26, 30, 8, 'fill="#FFFDF0"'),
    plate(0, 1, 20, 24, 6, `fill="${fade('#0C4A5E', '#2C8CA0')}"`),
    line('M0 -11V12', '#FFFDF0', 2.6),
  ].join('');

const door = (paint: string) =>
  [
    plate(0, -36, 46, 75, 22, 'fill="#FFFDF0"'),
    plate(0, -33, 36, 71, 16, `fill="${paint}"`),
    '<circle cx="10" cy="-32" r="3" fill="#FFE680"/>',
  ].join('');

/** A broad roof, its rows of leaves each hanging over the next. */
function slope([top, bottom, joint]: Paint['roof']): string {
  const face = 'M-60 -112H60C74 -56 100 -16 126 2Q0 20 -126 2C-100 -16 -74 -56 -60 -112Z';
  // A stroke in the paint of the fill rounds the corners and widens the shape by 2.5 all round.
  const edge = (paint: string) =>
    `fill="${paint}" stroke="${paint}" stroke-width="5" stroke-linejoin="round"`;
  let rows = '';
  for (let y = -88; y < -6; y += 21) {
    // Half the width of the row, which grows faster towards the eaves: about 63.7 at -88 and 103.6
    // at -25, the last row. A `y` less than -112, the ridge, would give the power a negative base
    // and the path NaN.
    const half = 57 + 68 * (1 + y / 112) ** 1.5;
    // A whole number of scallops, with `step` stretched to fit, so that a row ends at its right
    // edge: 63.7 gives 6 of about 21.2.
    const count = Math.round(half / 11);
    const step = (2 * half) / count;
    rows += `M${round(-half)} ${y}${`q${round(step / 2)} 9 ${round(step)} 0`.repeat(count)}`;
  }
  // The copy in the joint colour, 7 lower, shows below the face as the thickness of the eaves.
  return [
    at({ y: 7 }, `<path d="${face}" ${edge(joint)}/>`),
    `<path d="${face}" ${edge(fade(top, bottom))}/>`,
    line(rows, joint, 2.6, 0.45),
    plate(0, -112, 140, 14, 7, `fill="${top}"`),
    line('M-60 -114.5H60', '#FFFFFF', 3, 0.5),
  ].join('');
}

/** A steep roof from its front, below which the wall goes on. */
function gable([top, bottom, joint]: Paint['roof'], wall: Paint['wall']): string {
  // An open curve used four times: closed and filled it is the wall, stroked it is the roof. The
  // dark stroke lies under a thinner one raised by 5, which leaves a shadow along the lower side.
  const rim = 'M-128 4C-90 -25 -38 -69 0 -112C38 -69 90 -25 128 4';
  return [
    `<path d="${rim}Z" fill="${fade(wall[1], wall[0])}"/>`,
    '<circle cy="-36" r="18" fill="#FFFDF0"/><circle cy="-35" r="13" fill="#1B6F84"/>',
    plate(0, 2, WIDTH + 10, 9, 4, 'fill="#FFF6E2"'),
    line(rim, joint, 32),
    at({ y: -5 }, line(rim, fade(top, bottom), 30)),
    at({ y: -14 }, line(rim, '#FFFFFF', 3, 0.4)),
  ].join('');
}

function veranda(): string {
  // No post stands between -29 and 29, and the two rails end at 26 on either side, which leaves
  // the door, 46 wide, free.
  const posts = [-114, -86, -57, -29, 29, 57, 86, 114];
  return [
    ...posts.map((x) => plate(x, -15, 5, 30, 2, 'fill="#9A5F39"')),
    ...[-74, 74].map((x) => plate(x, -30, 96, 7, 3, 'fill="#C98A58"')),
    plate(0, 5, 252, 13, 5, 'fill="#7C4A2D"'),
    plate(0, 1, 252, 10, 5, `fill="${fade('#E3A972', '#BE7F4C')}"`),
  ].join('');
}

export function stiltHouse(colour: keyof typeof PAINTS, shape: 'slope' | 'gable'): string {
  const { wall, shutter, roof } = PAINTS[colour];
  // Eleven joints, 17 apart, from -85 to 85, which keeps them inside a wall that ends at 100.
  const boards = Array.from({ length: 11 }, (_, index) => `M${17 * (index - 5)} ${-WALLS}V0`);
  return [
    stilts(),
    at(
      { y: -LEGS },
      plate(0, -WALLS / 2, WIDTH, WALLS + 4, 4, `fill="${fade(...wall)}"`),
      line(boards.join(''), '#7C4A2D', 1.5, 0.16),
      // Below the roof.
      plate(0, -WALLS + 20, WIDTH, 36, 0, `fill="${fade('#3C2D19/.34', '#3C2D19/0')}"`),
      door(shutter),
      ...[-64, 64].map((x) => at({ x, y: -54 }, pane(shutter))),
      at({ y: -WALLS }, shape === 'slope' ? slope(roof) : gable(roof, wall)),
      veranda(),
    ),
  ].join('');
}
