import { at, fade, sweep } from '../draw';
import { frond } from '../palms';

/** A boat of the islanders: a slender hull with a float at its side, and a sail like the claw of a crab. */

const CREAM = ['#F6D9B4', '#FFF3DC', '#FFF8EA'] as const;

const CLOTHS = {
  coral: ['#FFB183', '#F5835F@.5', '#E2654F'],
  straw: ['#FFE9AE', '#FBCB78@.5', '#EBA552'],
  ivory: ['#FFFFFF', '#FBEFD8@.5', '#EBD2AC'],
} as const;

/** Its foot at 0, 0 and its tips 600 higher. The leaf of the island is painted where it is seen over a board. */
function sail(colours: readonly string[]): string {
  const cloth = 'M0 0C-96 -130 -196 -330 -150 -566C-86 -470 60 -452 196 -520C206 -330 120 -140 0 0Z';
  const leaf = frond([14, -236], [8, -330], [26, -456], {
    width: 92,
    leaflets: 15,
    colours: CREAM,
    droop: 0,
  });
  return [
    `<path d="${cloth}" fill="${fade(...colours)}"/>`,
    '<path d="M-133 -236C-70 -186 80 -182 141 -224L119 -179C62 -148 -56 -146 -116 -190ZM-92 -146C-44 -112 50 -110 98 -139L84 -117C44 -96 -40 -94 -78 -120Z" fill="#FFE9CB"/>',
    leaf,
    `<path d="${cloth}" fill="${sweep('#FFFFFF/.3', '#FFFFFF/0@.45', '#8E2F38/.22')}"/>`,
    // The two spars that hold it.
    '<path d="M4 14C-98 -120 -204 -330 -154 -590M-4 14C126 -140 214 -330 202 -544" fill="none" stroke="#8A5230" stroke-width="11" stroke-linecap="round"/>',
    '<path d="M2 8C-98 -124 -202 -330 -155 -588" fill="none" stroke="#D9A06C" stroke-width="4" stroke-linecap="round"/>',
  ].join('');
}

/** 420 wide and 660 high; the water's line runs through 0, 0. */
export function outrigger(cloth: keyof typeof CLOTHS = 'coral'): string {
  const beams = 'M-112 -44Q-134 -48 -138 0M84 -46Q106 -50 110 0';
  return [
    '<ellipse cx="-6" cy="16" rx="230" ry="14" fill="#0B6F86" opacity=".28"/>',
    at({ x: 14, y: -56 }, sail(CLOTHS[cloth])),
    `<path d="M-214 -66C-150 -46 130 -46 206 -74C196 -22 150 12 96 14H-110C-160 12 -200 -20 -214 -66Z" fill="${fade('#3BB3B4', '#1B7F8E')}"/>`,
    '<path d="M-214 -66C-150 -46 130 -46 206 -74L203 -56C130 -30 -150 -30 -209 -50Z" fill="#FFF1D6"/>',
    `<path d="${beams}" fill="none" stroke="#8A5230" stroke-width="10" stroke-linecap="round"/>`,
    `<path d="M-196 12C-190 -8 -176 -12 -156 -12H116C140 -12 152 0 154 12Q-20 24 -196 12Z" fill="${fade('#EDBB86', '#B57643')}"/>`,
  ].join('');
}

/** Seen from above, 330 long, its bow up. */
export function canoe(): string {
  const hull =
    'M0 -170C44 -118 58 -40 56 30C54 96 34 142 0 164C-34 142 -54 96 -56 30C-58 -40 -44 -118 0 -170Z';
  const bench = (y: number, half: number) =>
    `<rect x="${-half}" y="${y}" width="${half * 2}" height="22" rx="6" fill="${fade('#F3D3A2', '#D7A468')}"/>`;
  return [
    at({ x: 16, y: 16 }, `<path d="${hull}" fill="#0E7F8C" opacity=".25"/>`),
    `<path d="${hull}" fill="${fade('#FFC24D', '#F08A3C')}"/>`,
    at({ y: 2, scale: [0.76, 0.84] }, `<path d="${hull}" fill="${fade('#8C5331', '#B57643')}"/>`),
    bench(-64, 36),
    bench(20, 43),
    bench(88, 34),
    '<path d="M-8 -96L24 120" stroke="#F7E2BC" stroke-width="9" stroke-linecap="round"/><ellipse cx="-12" cy="-112" rx="13" ry="30" transform="rotate(-8 -12 -112)" fill="#F7E2BC"/>',
  ].join('');
}
