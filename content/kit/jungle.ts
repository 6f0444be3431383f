import { at, fade, once, round, sweep } from './draw';
import type { dice } from './scene';

/** What grows away from the beach: thickets, fan palms, and the slit leaves of the forest floor. */

type Random = ReturnType<typeof dice>;

const fine = (value: number) => Math.round(value * 10) / 10;

/**
 * A thicket seen from afar: its round edge runs along `line`, clockwise, and it reaches down to `bottom`. The line is a
 * list of x, y, x, y …
 */
export function thicket(line: readonly number[], bow: number, bottom: number, between: Random): string {
  let [x, y] = line as [number, number];
  let path = `M${fine(x)} ${fine(y)}`;
  for (let index = 2; index < line.length; index += 2) {
    const [dx, dy] = [line[index]! - x, line[index + 1]! - y];
    const count = Math.max(1, Math.round(Math.hypot(dx, dy) / bow));
    for (let step = 1; step <= count; step++) {
      const t = step === count ? 1 : (step + between(-0.22, 0.22)) / count;
      const radius = fine(bow * between(0.52, 0.66));
      path += `A${radius} ${radius} 0 0 1 ${fine(x + dx * t)} ${fine(y + dy * t)}`;
    }
    x += dx;
    y += dy;
  }
  return `${path}V${fine(bottom)}H${fine(line[0]!)}Z`;
}

/** Single bushes on a slope, also at x, y, x, y …: lit from above, they fade into what is below them. */
export function bushes(places: readonly number[], size: number, paint: string, between: Random): string {
  let shapes = '';
  for (let index = 0; index < places.length; index += 2) {
    const [x, y] = [places[index]!, places[index + 1]!];
    const half = size * between(0.8, 1.25);
    const edge = [-1, 0, -0.55, -0.62, 0.1, -0.85, 0.7, -0.5, 1, 0].map(
      (part, at) => (at % 2 ? y : x) + part * half,
    );
    shapes += `<path d="${thicket(edge, half * 0.8, y + half * 0.4, between)}" fill="${fade(paint, `${paint}/0`)}"/>`;
  }
  return shapes;
}

const FINGERS = 17;

/** One round leaf, its stem at 0, 0 and its middle straight up, 100 long: pleats that part only near their tips. */
function fan(odd: string, even: string): string {
  const pleats = ['', ''];
  for (let index = 0; index < FINGERS; index++) {
    const side = (index / (FINGERS - 1) - 0.5) * 2;
    const length = 100 - 30 * side ** 2;
    const spot = (radius: number, aside: number) => {
      const angle = side * 1.85 + aside;
      return `${fine(Math.sin(angle) * radius * length)} ${fine(-Math.cos(angle) * radius * length)}`;
    };
    pleats[index % 2] +=
      `M0 0L${spot(0.68, -0.125)}Q${spot(0.86, -0.09)} ${spot(1, 0)}Q${spot(0.86, 0.09)} ${spot(0.68, 0.125)}Z`;
  }
  return `<path d="${pleats[1]}" fill="${even}"/><path d="${pleats[0]}" fill="${odd}"/>`;
}

const SHADES = {
  dark: ['#1F8460', '#177056', '#2B946B'],
  middle: ['#3BA56D', '#2B9262', '#5CC07C'],
  light: ['#6ACD87', '#49B775', '#8FDD95'],
} as const;

/** Those behind first. */
const FANS: readonly [turn: number, stem: number, size: number, shade: keyof typeof SHADES][] = [
  [-32, 66, 0.82, 'dark'],
  [38, 64, 0.82, 'dark'],
  [-150, 50, 0.78, 'dark'],
  [146, 52, 0.78, 'dark'],
  [-86, 40, 0.9, 'dark'],
  [86, 40, 0.9, 'dark'],
  [178, 6, 0.66, 'dark'],
  [-118, 68, 0.84, 'middle'],
  [116, 70, 0.84, 'middle'],
  [2, 50, 0.96, 'middle'],
  [-68, 70, 0.88, 'light'],
  [72, 68, 0.88, 'light'],
  [-24, 20, 0.8, 'light'],
  [40, 16, 0.74, 'light'],
];

function fanCrown(): string {
  return FANS.map(([turn, stem, size, shade]) => {
    const [odd, even, rib] = SHADES[shade];
    return at(
      { turn },
      `<path d="M-4 0L-2 ${-stem}H2L4 0Z" fill="${rib}"/>`,
      at(
        { y: -stem, scale: size },
        once(`fan-${shade}`, () => fan(odd, even)),
      ),
    );
  }).join('');
}

/** A fan palm that stands at 0, 0: slender, with round leaves. */
export function fanPalm(height: number, lean: number, size = 1): string {
  const [foot, neck] = [15 * size, 8 * size];
  const bend = (side: number) => round(lean * 0.2 + side * (foot + neck) * 0.5);
  const trunk = `M${-foot} 0Q${bend(-1)} ${-height * 0.5} ${lean - neck} ${-height}H${lean + neck}Q${bend(1)} ${-height * 0.5} ${foot} 0Z`;
  let scars = '';
  for (let y = 14 * size; y < height - 20; y += 19 * size) {
    const t = y / height;
    const half = (foot + (neck - foot) * t) * 0.5;
    const x = 0.4 * lean * t * (1 - t) + lean * t * t;
    scars += `M${fine(x - half)} ${fine(-y)}q${fine(half)} ${fine(4 * size)} ${fine(half * 2)} 0`;
  }
  return [
    `<ellipse cy="3" rx="${round(52 * size)}" ry="${round(8 * size)}" fill="#2F7A4C" opacity=".4"/>`,
    `<path d="${trunk}" fill="${sweep('#C19873', '#80583C')}"/>`,
    `<path d="${scars}" fill="none" stroke="#6B4730" stroke-width="${round(2.6 * size)}" stroke-linecap="round" opacity=".45"/>`,
    at({ x: lean, y: -height, scale: size }, once('fan-crown', fanCrown)),
  ].join('');
}

/** A leaf with slits, 200 long, its stem at 0, 0 and its tip straight up. */
export function slitLeaf(colours: readonly [string, string, string]): string {
  const half = [
    'M0 -4C22 14 62 4 74 -22L40 -36L84 -38C96 -58 94 -76 88 -88L42 -74L82 -104C78 -124 68 -138 60 -146L30 -112L48 -160C34 -178 14 -192 0 -200Z',
  ].join('');
  return [
    `<path d="${half}" fill="${colours[0]}" stroke="${colours[0]}" stroke-width="7" stroke-linejoin="round"/>`,
    `<g transform="scale(-1 1)"><path d="${half}" fill="${colours[1]}" stroke="${colours[1]}" stroke-width="7" stroke-linejoin="round"/></g>`,
    `<path d="M0 30V-190M0 -30L60 -46M0 -66L64 -92M0 -104L44 -136M0 -30L-60 -46M0 -66L-64 -92M0 -104L-44 -136" fill="none" stroke="${colours[2]}" stroke-width="4" stroke-linecap="round"/>`,
  ].join('');
}

/** 60 wide, its middle at 0, 0: it fell from a tree. */
export function frangipani(): string {
  const petal = `<path d="M0 2C-20 -8 -22 -32 -4 -38C12 -40 18 -18 0 2Z" fill="${fade('#FFFFFF', '#FFF6E6@.45', '#FFC83D')}"/>`;
  return [
    '<ellipse cx="2" cy="8" rx="32" ry="26" fill="#0B4A3C" opacity=".25"/>',
    ...[0, 72, 144, 216, 288].map((turn) => at({ turn }, petal)),
    '<circle r="3.5" fill="#F2A32B"/>',
  ].join('');
}
