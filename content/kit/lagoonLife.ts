/*
 * Composes water animals, a lily pad and a tile of water as SVG strings around 0, 0. Small helpers
 * make the filled shapes, lines, dots and eyes, and the animals get their paired parts from a
 * right half that is drawn and mirrored. The order in each list is the order of painting, so the
 * roots of fins and limbs come before the body that hides them.
 */
import { CANDY, type Candy } from './colours';
import { at, fade } from './draw';
import { slab } from './slab';

/** What is on and under the water of the treasure search. A cell is 180 wide; animals are seen from above, head up. */

export const WATER = '#86E6DC';

/**
 * Mirrors at x 0: what is drawn at x 26 comes back at -26. The half itself must not be centred, or
 * the two copies would lie on each other.
 */
const both = (half: string) => half + at({ scale: [-1, 1] }, half);
const dots = (fill: string, ...places: [x: number, y: number, radius: number][]) =>
  places.map(([x, y, radius]) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`).join('');
const part = (path: string, { face, lip }: Candy) =>
  `<path d="${path}" fill="${fade(...face)}" stroke="${lip}" stroke-width="5" stroke-linejoin="round"/>`;
const stroke = (path: string, paint: string, width: number, opacity = 1) =>
  `<path d="${path}" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" fill="none" opacity="${opacity}"/>`;
/**
 * Drawn with a radius of 10 and scaled, so `size` is the radius of the white: 32 gives a pupil of
 * 20.8. Because of the mirror, pupils and glints of both eyes shift towards the middle.
 */
const eyes = (x: number, y: number, size: number) =>
  both(
    at(
      { x, y, scale: size / 10 },
      dots('#FFFFFF', [0, 0, 10]),
      dots('#3C2D19', [-1, -1, 6.5]),
      dots('#FFFFFF', [-3, -3.5, 2.3]),
    ),
  );

const ORANGE: Candy = { face: ['#FFB25E', '#F2701B'], lip: '#B8480A' };
const SKIN: Candy = { face: ['#C4EC7E', '#7CC24A'], lip: '#3F8A33' };
const SHELL: Candy = { face: ['#4CC17C', '#1B7F5C'], lip: '#12604A' };

/** One cell. */
export function puffer(): string {
  // Turns of 15, 45 and so on up to 345 leave a gap straight up. The spikes start 54 from the
  // middle, inside the body with its radius of 60, which is painted later and hides their bases.
  const spikes = Array.from({ length: 12 }, (_, index) =>
    at({ turn: 15 + 30 * index }, part('M-10 -54L0 -74L10 -54Z', ORANGE)),
  );
  return [
    ...spikes,
    both(part('M50 4Q76 -14 79 8Q76 30 50 18Z', ORANGE)),
    part('M-60 0a60 60 0 1 0 120 0a60 60 0 1 0 -120 0Z', CANDY.gold),
    '<path d="M-53 20Q0 4 53 20A57 57 0 0 1 -53 20Z" fill="#FFF6D6"/>',
    dots('#F6A21B', [0, -42, 5], [-18, -44, 3.5], [18, -44, 3.5]),
    eyes(26, -14, 17),
    '<ellipse cy="17" rx="11" ry="9" fill="#EC4B4B"/><ellipse cy="17" rx="4.5" ry="3.5" fill="#B02F3C"/>',
  ].join('');
}

/** One cell wide, two long. */
export function clownfish(): string {
  return [
    part('M0 84Q-62 112 -60 162Q-24 164 0 144Q24 164 60 162Q62 112 0 84Z', ORANGE),
    both(part('M44 -52Q84 -36 80 14Q50 8 40 -16Z', ORANGE) + part('M28 36Q60 52 54 82Q32 74 22 58Z', ORANGE)),
    part(
      'M0 -162C40 -162 58 -112 56 -62C54 4 30 70 12 112H-12C-30 70 -54 4 -56 -62C-58 -112 -40 -162 0 -162Z',
      ORANGE,
    ),
    '<path d="M-53 -72Q0 -48 53 -72L52 -40Q0 -16 -52 -40ZM-42 12Q0 32 42 12L35 40Q0 58 -35 40ZM-21 84Q0 94 21 84L14 102Q0 110 -14 102Z" fill="#FFFDF4"/>',
    stroke('M-14 -148Q0 -155 14 -148', '#FFFFFF', 6, 0.6),
    eyes(26, -112, 19),
    stroke('M-11 -84Q0 -74 11 -84', ORANGE.lip, 5),
  ].join('');
}

/** Two cells by two. */
export function turtle(): string {
  // Limbs, tail and head go first. The gold shape runs from y -84 to 136 and the green one on it
  // from -68 to 118, so a rim of 16 shows above and 18 below.
  return [
    both(part('M62 -62Q140 -140 166 -44Q150 -30 128 -52Q104 -30 84 -18Z', SKIN)),
    both(part('M70 66Q140 92 128 152Q70 160 44 104Z', SKIN)),
    part('M-14 124L0 162L14 124Z', SKIN),
    part('M-34 -70C-66 -124 -40 -166 0 -166C40 -166 66 -124 34 -70Z', SKIN),
    eyes(24, -128, 18),
    stroke('M-10 -102Q0 -94 10 -102', SKIN.lip, 5),
    part('M0 -84C132 -84 136 96 0 136C-136 96 -132 -84 0 -84Z', CANDY.gold),
    part('M0 -68C110 -68 114 82 0 118C-114 82 -110 -68 0 -68Z', SHELL),
    '<path d="M0 -26L36 -4V40L0 62L-36 40V-4Z" fill="#8BDD7A" stroke="#12604A" stroke-width="5" stroke-linejoin="round"/>',
    both(stroke('M36 -4L74 -26M36 40L70 62', SHELL.lip, 5)) + stroke('M0 -26V-66M0 62V116', SHELL.lip, 5),
    stroke('M-60 -30Q-46 -52 -20 -56', '#FFFFFF', 7, 0.55),
  ].join('');
}

/** Two cells wide, three long. */
export function whale(): string {
  // Six pale spots are listed and twelve appear; each lies further from the middle than its
  // radius, so the pairs do not touch.
  return [
    part('M0 150Q-120 150 -150 244Q-50 262 0 218Q50 262 150 244Q120 150 0 150Z', CANDY.purple),
    both(part('M100 -84Q176 -40 166 62Q110 36 84 -14Z', CANDY.purple)),
    part(
      'M0 -252C92 -252 126 -190 124 -118C122 -10 60 100 26 186Q0 200 -26 186C-60 100 -122 -10 -124 -118C-126 -190 -92 -252 0 -252Z',
      CANDY.purple,
    ),
    both(dots('#F1DDFB', [30, -50, 11], [72, -62, 8], [56, -10, 9], [20, 14, 8], [34, 56, 7], [12, 92, 6])),
    stroke('M-46 -224Q0 -240 46 -224', '#FFFFFF', 11, 0.55),
    both(dots('#FF9AB8', [86, -118, 16])),
    eyes(58, -166, 32),
    stroke('M-32 -120Q0 -92 32 -120', CANDY.purple.lip, 9),
  ].join('');
}

export function lilyPad(hasFlower: boolean): string {
  // The arc takes the long way round from 22, -54 to -8, -57, and the short way stays open as the
  // notch of the leaf.
  const leaf = (y: number, fill: string, opacity = 1) =>
    at(
      { y, opacity },
      `<path d="M0 0L22 -54A58 58 0 1 1 -8 -57Z" fill="${fill}" stroke="${fill}" stroke-width="6" stroke-linejoin="round"/>`,
    );
  const petals = (count: number, length: number, fill: string) =>
    Array.from({ length: count }, (_, index) =>
      at(
        { turn: (360 * index) / count },
        `<path d="M0 0Q-15 ${-length / 2} 0 ${-length}Q15 ${-length / 2} 0 0Z" fill="${fill}"/>`,
      ),
    ).join('');
  return [
    leaf(11, '#1C8FA6', 0.3),
    leaf(5, '#1B7F5C'),
    leaf(0, '#55C46C'),
    stroke('M0 6L-40 -20M0 6L-40 28M0 6V48M0 6L40 28M0 6L42 -16', '#8BDD7A', 4),
    hasFlower
      ? at({ x: 16, y: 10 }, petals(8, 40, '#F77FB0'), petals(6, 28, '#FFD6E6'), dots('#FFC93A', [0, 0, 8]))
      : '',
  ].join('');
}

/** Deep water, which hides what swims in it. */
export function waterTile(): string {
  const deep: Candy = { face: ['#3DBCE0', '#178BC0'], lip: '#0F6394' };
  // Three dips of 22 make 66: one wave runs from -46 to 20, the other from -20 to 46, so they are
  // staggered but balanced.
  const wave = (x: number, y: number, opacity: number) =>
    stroke(`M${x} ${y}q11 12 22 0q11 12 22 0q11 12 22 0`, '#FFFFFF', 7, opacity);
  return at(
    { y: -8 },
    slab({ width: 166, height: 152, radius: 34, lip: 14 }, { ...deep, line: 0.6, gloss: 0.25 }),
    wave(-46, -12, 0.55),
    wave(-20, 22, 0.35),
  );
}
