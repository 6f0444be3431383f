import { at, fade, once, round, sweep } from './draw';

/** The leaf that is also a feather: every palm, corner and title ornament is built from it. */

type Point = readonly [x: number, y: number];

/** Leaves are most of a scene's text: a tenth of a unit is fine enough for them. */
const fine = (value: number) => Math.round(value * 10) / 10;

export interface FrondLook {
  /** Width of the leaflets in the middle. */
  width: number;
  leaflets?: number;
  /** Side in the shade, side in the light, rib. */
  colours?: readonly [string, string, string];
  /** How far the tips of the leaflets hang down. */
  droop?: number;
}

export const LEAVES = ['#1B7F5C', '#37B36B', '#8BDD7A'] as const;
export const FAR_LEAVES = ['#12604A', '#1F8A62', '#4DB57C'] as const;

/** From its stem over `bend` to its tip. */
export function frond(stem: Point, bend: Point, tip: Point, look: FrondLook): string {
  const { width, leaflets = 24, colours = LEAVES, droop = 0.12 } = look;
  const point = (t: number): Point => {
    const u = 1 - t;
    const along = (axis: 0 | 1) => u * u * stem[axis] + 2 * u * t * bend[axis] + t * t * tip[axis];
    return [along(0), along(1)];
  };
  const side = (sign: 1 | -1) => {
    let path = '';
    for (let index = 0; index < leaflets; index++) {
      const t = 0.05 + (0.94 * index) / leaflets;
      const from = point(t);
      const next = point(Math.min(1, t + 1.25 / leaflets));
      const direction = Math.atan2(next[1] - from[1], next[0] - from[0]);
      const length = width * (0.35 + 0.65 * Math.sin(Math.PI * (0.1 + t * 0.75))) * (1 - t ** 3 * 0.72);
      const angle = direction + sign * (1.05 - 0.55 * t);
      const end: Point = [from[0] + length * Math.cos(angle), from[1] + length * (Math.sin(angle) + droop)];
      const middle = (start: Point, swell: number): string => {
        const x = (start[0] + end[0]) / 2 + swell * Math.cos(direction) * length;
        const y = (start[1] + end[1]) / 2 + swell * Math.sin(direction) * length;
        return `${fine(x)} ${fine(y)}`;
      };
      path += `M${from.map(fine).join(' ')}Q${middle(from, 0.1)} ${end.map(fine).join(' ')}`;
      path += `Q${middle(next, 0.16)} ${next.map(fine).join(' ')}Z`;
    }
    return path;
  };
  const isRising = tip[0] >= stem[0];
  const rib = `M${stem.join(' ')}Q${bend.join(' ')} ${tip.join(' ')}`;
  return [
    `<path d="${side(isRising ? 1 : -1)}" fill="${colours[0]}"/>`,
    `<path d="${side(isRising ? -1 : 1)}" fill="${colours[1]}"/>`,
    `<path d="${rib}" fill="none" stroke="${colours[2]}" stroke-width="${round(width / 22 + 1)}" stroke-linecap="round"/>`,
  ].join('');
}

const CROWN: readonly { bend: Point; tip: Point; colours: readonly [string, string, string] }[] = [
  { bend: [-110, -70], tip: [-205, 40], colours: FAR_LEAVES },
  { bend: [110, -70], tip: [205, 40], colours: FAR_LEAVES },
  { bend: [-30, -120], tip: [-90, -185], colours: FAR_LEAVES },
  { bend: [40, -120], tip: [105, -180], colours: FAR_LEAVES },
  { bend: [-110, -10], tip: [-150, 125], colours: LEAVES },
  { bend: [110, -10], tip: [150, 125], colours: LEAVES },
  { bend: [-95, -95], tip: [-215, -55], colours: LEAVES },
  { bend: [95, -95], tip: [215, -55], colours: LEAVES },
  { bend: [5, -90], tip: [10, -190], colours: LEAVES },
];

/** The crown of a palm, 0, 0 being the top of its trunk. */
export function crown(): string {
  const fronds = CROWN.map(({ bend, tip, colours }) => {
    return frond([0, 0], bend, tip, { width: 78, leaflets: 26, colours, droop: 0.25 });
  });
  const nuts = [
    [-17, 6],
    [15, 4],
    [-1, 16],
  ].map(
    ([x, y]) => `<circle cx="${x}" cy="${y}" r="14" fill="${fade('#9A5A36', '#5A2F1C')}"/>
    <circle cx="${x! - 4}" cy="${y! - 5}" r="3.5" fill="#D99A6C" opacity=".8"/>`,
  );
  return fronds.join('') + nuts.join('');
}

/** A palm that stands at 0, 0 and leans by `lean` at its top. */
export function palm(height: number, lean: number, size = 1): string {
  const foot = 17 * size;
  const neck = 9 * size;
  const bow = lean * 0.35;
  const trunk = `M${-foot} 0C${bow - foot} ${-height * 0.4} ${lean - neck} ${-height * 0.7} ${lean - neck} ${-height}
    H${lean + neck}C${lean + neck} ${-height * 0.7} ${bow + foot} ${-height * 0.4} ${foot} 0Z`;
  let rings = '';
  for (let y = 18 * size; y < height - 20; y += 26 * size) {
    const t = y / height;
    const x = 3 * bow * (1 - t) ** 2 * t + 3 * lean * (1 - t) * t ** 2 + lean * t ** 3;
    const half = (foot + (neck - foot) * t) * 0.9;
    rings += `M${round(x - half)} ${round(-y)}q${round(half)} ${round(5 * size)} ${round(half * 2)} 0`;
  }
  const tuft = [-1, 1].map(
    (s) => `<path d="M0 0Q${s * 14} -14 ${s * 34} -24Q${s * 26} -4 0 6Z" fill="#2E9B66"/>
    <path d="M0 2Q${s * 24} -8 ${s * 50} -6Q${s * 30} 8 0 8Z" fill="#1B7F5C"/>`,
  );
  return [
    `<ellipse cx="0" cy="4" rx="${64 * size}" ry="${9 * size}" fill="#B9834A" opacity=".45"/>`,
    `<path d="${trunk}" fill="${sweep('#C98A58', '#8A5230')}"/>`,
    `<path d="${rings}" fill="none" stroke="#6E3F24" stroke-width="${3 * size}" stroke-linecap="round" opacity=".6"/>`,
    at({ scale: size }, ...tuft, '<path d="M-7 4Q-8 -20 2 -40Q10 -18 8 4Z" fill="#37B36B"/>'),
    at({ x: lean, y: -height, scale: size }, once('crown', crown)),
  ].join('');
}

/** Leaves that grow out of a lower left corner at 0, 0. */
export function cornerLeaves(): string {
  const grow = (bend: Point, tip: Point, width: number, colours: FrondLook['colours']) =>
    frond([-20, 30], bend, tip, { width, leaflets: 30, colours, droop: 0.05 });
  return [
    grow([100, -20], [250, -25], 62, ['#0D4F43', '#14664F', '#2A9468']),
    grow([10, -90], [40, -190], 58, ['#0D4F43', '#14664F', '#2A9468']),
    grow([60, -90], [215, -135], 66, ['#136650', '#1F8A62', '#4DB57C']),
  ].join('');
}

/** A palm that leans far out to the left, its foot at 0, 0 and its crown 290 aside and 175 higher. */
export function leaningPalm(): string {
  return [
    `<path d="M13 8C-44 -74 -180 -96 -286 -180L-296 -172C-196 -78 -80 -36 -15 10Z" fill="${fade('#C98A58', '#8A5230')}"/>`,
    '<path d="M0 4C-60 -56 -188 -86 -290 -175" fill="none" stroke="#6E3F24" stroke-width="17" stroke-dasharray="3 15" opacity=".4"/>',
    at({ x: -291, y: -176, scale: 0.7 }, once('crown', crown)),
  ].join('');
}
