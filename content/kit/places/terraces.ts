/*
 * Sets a terraced hill with a tree in bloom behind three fields, in an upright and a wide format.
 * A format has one fixed layout, which sky, sea, `paddies` and `framed` share, and its strings run
 * from far to near: hill, fields, egrets.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at } from '../draw';
import { framed, type Light, type SceneLayout, sea, sky } from '../scene';
import { egret } from './egret';
import { flameTree, shelter } from './flameTree';
import type { Place } from './Place';
import { paddies } from './paddies';
import { riceHill } from './riceHill';

/** Fresh green under a light haze. */
const HAZE: Light = {
  sky: ['#4DB4E8', '#A6E0F0', '#F4FBE4'],
  sun: '#FFFFF4',
  cloud: ['#FFFFFF', '#E4F5F4'],
  hills: ['#9CCFD6', '#C6E6E2', '#5FB0A0', '#9AD2B4'],
  sea: ['#58BDD6', '#37B4CC', '#4CC4C8', '#8FE0D2'],
  shallow: '#A6E8D8',
  foam: '#FFFFFF',
  wet: '#8FBF6A',
  sand: ['#C9EE8E', '#9FD86C', '#6DB653'],
  grains: ['#5FA84E', '#E4F9B4'],
};

/** A tree in bloom on the highest step, above the board. */
const summit = (levels: number) =>
  [
    riceHill(levels),
    at({ x: 62, y: 6, scale: 0.72 }, shelter()),
    at({ x: -16, scale: 0.8 }, flameTree()),
  ].join('');

/**
 * Made once, when the module loads, and used again by later calls, so nothing may write to it.
 */
const upright: SceneLayout = {
  ...UPRIGHT_SIZE,
  horizon: 300,
  light: HAZE,
  decor: [
    { kind: 'cloud', x: 130, y: 250, size: 0.6 },
    { kind: 'hill', x: 60, size: 0.7 },
  ],
};

const wide: SceneLayout = {
  ...WIDE_SIZE,
  horizon: 430,
  light: HAZE,
  decor: [
    { kind: 'cloud', x: 1750, y: 250, size: 0.9 },
    { kind: 'hill', x: 1800, size: 0.8 },
    { kind: 'hill', x: 2050, size: 1.1 },
  ],
};

/**
 * Both formats hand `paddies` three rims, as many as it has paints for; a fourth would find none
 * and throw. The lists may differ in length, as their heights are spread evenly over the width.
 */
export const terraces: Place = {
  upright: () =>
    framed(
      upright,
      sky(upright),
      sea(upright),
      at({ x: 446, y: 236, scale: 0.78 }, summit(11)),
      paddies(upright, [
        [795, 785, 810, 780],
        [1088, 1090, 1064, 1048, 1046],
        [1376, 1390, 1430, 1486, 1510],
      ]),
      at({ x: 706, y: 1346, scale: 0.5 }, egret()),
    ),
  // The lowest of the 12 levels ends near 308 + 588 = 896, well below the first rim at 620 to 670,
  // so the fields must come after the hill to cover its foot.
  wide: () =>
    framed(
      wide,
      sky(wide),
      sea(wide),
      at({ x: 690, y: 308 }, summit(12)),
      paddies(wide, [
        [640, 620, 670, 630, 650],
        [908, 910, 880, 850, 838],
        [1010, 1070, 1170, 1240, 1300],
      ]),
      at({ x: 810, y: 990, scale: [-0.42, 0.42] }, egret()),
      at({ x: 1640, y: 1130, scale: 0.72 }, egret()),
    ),
};
