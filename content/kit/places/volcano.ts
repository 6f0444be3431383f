/*
 * Paints a steaming mountain behind a still bay at dawn, upright and wide. Both formats leave
 * everything from the sky to the beach to one shared function, which is told where the mountain
 * stands and how large it is, and then lay their own rocks and agaves over the result. Plume, mist
 * and mirror image are placed from that position and the layout's horizon, so they move along with
 * the mountain.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, fade, glow, once, round } from '../draw';
import { beach, framed, type Light, type SceneLayout, sea, sky } from '../scene';
import { agave } from './agave';
import type { Place } from './Place';
import { rock, type Stone } from './rocks';

/** Cool and pale, with a first pink: dusk is violet and belongs to hard levels, gold to bonus levels. */
const DAWN: Light = {
  sky: ['#5FAEE4', '#A9D9F2', '#FFDFD8'],
  sun: '#FFF3EE',
  cloud: ['#FFFFFF', '#FFDAD6'],
  hills: ['#A5C5E4', '#CFDFEF', '#6E9DC4', '#9DBFD9'],
  sea: ['#F6D3D6', '#B4DBEC', '#7EC3DC', '#A9E0E6'],
  shallow: '#C3EDEF',
  foam: '#FFFFFF',
  wet: '#B8A8CE',
  sand: ['#FCE8DE', '#EDD3D6', '#B9B3D8'],
  grains: ['#AE9AB8', '#FFF6F2'],
};

const LAVA: Stone = ['#8FA3C4', '#56698F', '#3A4A70'];

/** How far the first light reaches down between the ravines. */
const LIT: readonly (readonly [x: number, y: number])[] = [
  [-128, -206],
  [-98, -138],
  [-74, -224],
  [-58, -176],
  [-38, -232],
  [-12, -122],
  [8, -230],
  [26, -182],
  [46, -226],
  [82, -132],
  [96, -214],
  [120, -172],
  [132, -202],
];

/** 1040 wide and 300 high, the middle of its foot at 0, 0. */
function mountain(): string {
  // Runs from the left foot over the crater to the right foot. The flanks pass through -150 -181
  // and 158 -174, where the lit cap begins and ends.
  const outline =
    'M-520 6C-360 -22 -236 -86 -150 -181C-112 -222 -78 -272 -50 -300Q-34 -288 -16 -292T20 -290T46 -302C80 -268 112 -220 158 -174C250 -84 366 -26 520 6Z';
  let edge = '';
  // Joins the points of LIT into one wavy line. Both control points lie at half height, each
  // straight above or below its own end, so the line passes every inner point upright and without
  // a kink. From -128 -206 to -98 -138 the middle is -172, which gives "C-128 -172 -98 -172 -98
  // -138". The first point has none before it and is reached by a straight line.
  LIT.forEach(([x, y], index) => {
    const [fromX, fromY] = LIT[index - 1] ?? [x, y];
    const middle = round((fromY + y) / 2);
    edge += index ? `C${fromX} ${middle} ${x} ${middle} ${x} ${y}` : `L${x} ${y}`;
  });
  // From the summit down to -150 -181, and from 158 -174 up again, this follows the flanks of the
  // outline in reverse. A change to one path needs the same change in the other, or the light no
  // longer ends at the mountain's edge.
  const cap = `M-50 -300C-78 -272 -112 -222 -150 -181${edge}L158 -174C112 -220 80 -268 46 -302Q38 -288 20 -290T-16 -292T-50 -300Z`;
  // The first five start exactly at low points of LIT and the sixth close to one, so that each
  // shadow begins where the light stops. Whoever moves such a point has to move its ravine too.
  const ravines = [
    'M-98 -138C-140 -96 -190 -60 -262 -30C-190 -44 -120 -84 -98 -138Z',
    'M-12 -122C-26 -84 -50 -48 -92 -18C-44 -36 -10 -70 -12 -122Z',
    'M82 -132C98 -90 130 -50 186 -20C160 -60 120 -92 82 -132Z',
    'M26 -182C34 -130 40 -90 66 -50C62 -100 50 -140 26 -182Z',
    'M-58 -176C-70 -130 -96 -100 -130 -70C-90 -90 -58 -124 -58 -176Z',
    'M122 -176C160 -120 220 -74 300 -40C240 -84 180 -130 122 -176Z',
  ];
  // The cap comes after the ravines and covers them where they meet. The ravines are joined into a
  // single path, so their opacity does not add up where two of them overlap.
  return [
    `<path d="${outline}" fill="${fade('#8795CB', '#7CA0D0@.5', '#8FBBDC@.8', '#C3DCEC')}"/>`,
    `<path d="${ravines.join('')}" fill="${fade('#6680BC', '#7CA0D0/0')}" opacity=".7"/>`,
    `<path d="${cap}" fill="${fade('#FFD9C8', '#FFBDBB@.45', '#E3ACCB')}"/>`,
    '<path d="M-20 -288C-26 -262 -40 -240 -56 -222C-44 -252 -40 -270 -34 -290ZM16 -288C18 -262 22 -240 20 -214C8 -240 4 -268 2 -290ZM38 -296C52 -266 76 -240 92 -214C62 -236 40 -266 28 -291Z" fill="#E08FA6" opacity=".55"/>',
  ].join('');
}

/** Steam that drifts away from the crater at 0, 0. */
const plume = () =>
  [
    `<circle cy="-6" r="120" fill="${glow('#FF8E7A/.75', '#FFA592/.3@.45', '#FFB8A8/0')}"/>`,
    `<path d="M-34 10C-40 -8 -30 -14 -36 -28C-62 -30 -66 -62 -40 -66C-42 -94 -4 -102 10 -84C26 -108 70 -102 72 -76C96 -86 122 -66 112 -46C136 -46 138 -22 116 -22C96 -22 84 -26 72 -34C58 -20 40 -20 32 -28C28 -14 42 -8 38 10Z" fill="${fade('#FFFFFF', '#FFF0EC@.5', '#FFC4B8')}"/>`,
    `<path d="M-8 -34C-2 -22 14 -24 18 -36M44 -50C50 -38 66 -38 72 -50" stroke="#FFC9BF" stroke-width="6" stroke-linecap="round" fill="none"/>`,
  ].join('');

/**
 * The ellipse names no centre and so lies around 0, 0; the caller places it with `at`.
 */
const mist = (width: number, height: number) =>
  `<ellipse rx="${width}" ry="${height}" fill="${glow('#FFFFFF/.85', '#FFFFFF/0')}"/>`;

/**
 * The plume is painted before the mountain, so that the rim of the crater hides its lower end.
 * With size 0.86 and the horizon at 430 it starts at about y 181, while the summit reaches about y
 * 176. Its own scale stays 0.84 whatever the size. The mirror image has a negative height,
 * squeezed to 0.6, and must follow the sea to lie on the water; the beach comes last and covers
 * what reaches that far.
 */
function bay(layout: SceneLayout, x: number, size: number): string {
  const foot = { x, y: layout.horizon + 4 };
  return [
    sky(layout),
    at({ x, y: layout.horizon - 290 * size, scale: 0.84 }, plume()),
    at({ ...foot, scale: size }, once('volcano', mountain)),
    at({ x: x - 300 * size, y: layout.horizon - 8, scale: size }, mist(330, 34)),
    at({ x: x + 330 * size, y: layout.horizon - 14, scale: size }, mist(330, 30)),
    sea(layout),
    // The bay is so still that it shows the mountain again.
    at({ ...foot, scale: [size, -size * 0.6], opacity: 0.3 }, once('volcano', mountain)),
    beach(layout),
  ].join('');
}

const upright: SceneLayout = {
  ...UPRIGHT_SIZE,
  horizon: 430,
  light: DAWN,
  decor: [
    { kind: 'hill', x: 40, size: 0.85 },
    { kind: 'hill', x: 800, size: 0.8 },
  ],
};

/**
 * Sets no horizon, so the one from WIDE_SIZE holds, and bay() reckons with it.
 */
const wide: SceneLayout = {
  ...WIDE_SIZE,
  light: DAWN,
  decor: [
    { kind: 'cloud', x: 1800, y: 260, size: 0.8 },
    { kind: 'hill', x: 1800, size: 0.85 },
    { kind: 'hill', x: 2110, size: 1.2 },
  ],
};

/** On the shore, 270 wide. */
const boulders = () =>
  [
    at({ scale: 0.8 }, rock(0, LAVA)),
    at({ x: 90, y: 15, scale: 0.5 }, rock(1, LAVA)),
    at({ x: -80, y: 12, scale: 0.6 }, rock(2, LAVA)),
  ].join('');

/** Agaves among lava, the middle of their foot at 0, 0. */
const garden = () =>
  [
    at({ x: -20, y: 20, scale: 1.1 }, rock(2, LAVA)),
    at({ x: 80, y: 30, scale: 1.2 }, rock(0, LAVA)),
    at({ x: 30, y: 30, scale: 1.05 }, once('agave', agave)),
    at({ x: -130, y: 60, scale: 0.9 }, rock(1, LAVA)),
    at({ x: -150, y: 50, scale: 0.5 }, once('agave', agave)),
  ].join('');

export const volcano: Place = {
  upright: () =>
    framed(
      upright,
      bay(upright, 450, 0.86),
      at({ x: 700, y: 1276, scale: 0.36 }, rock(1, LAVA)),
      at({ x: 744, y: 1284, scale: 0.2 }, rock(0, LAVA)),
      at({ x: 704, y: 1482, scale: 0.5 }, garden()),
    ),
  // The second heap of boulders is the first one mirrored, by the negative x scale, and smaller.
  // With x 630 and size 1.16 the two patches of mist lie around x 282 and x 1013.
  wide: () =>
    framed(
      wide,
      bay(wide, 630, 1.16),
      at({ x: 680, y: 900 }, boulders()),
      at({ x: 1600, y: 892, scale: [-0.7, 0.7] }, boulders()),
      at({ x: 1700, y: 1130, scale: 0.42 }, rock(1, LAVA)),
      at({ x: 1756, y: 1140, scale: 0.24 }, rock(0, LAVA)),
      at({ x: 2265, y: 1160, scale: 0.8 }, garden()),
    ),
};
