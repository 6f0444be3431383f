import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, fade, round } from '../draw';
import { dice, framed, type Light, type SceneLayout, sea, sky } from '../scene';
import { egret } from './egret';
import { flameTree, shelter } from './flameTree';
import type { Place } from './Place';

type Point = readonly [x: number, y: number];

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

const MIRROR = ['#D9F6F4', '#BDECF0', '#93D9E8'] as const;
const YOUNG = ['#D6F08E', '#A4DA68', '#7FC65C'] as const;

/** Through the middles between the points, so that no corner is left. */
function smooth(points: readonly Point[]): string {
  const middle = ([a, b]: Point, [c, d]: Point) => `${round((a + c) / 2)} ${round((b + d) / 2)}`;
  const inner = points.slice(1, -1);
  return [
    `M${points[0]!.map(round).join(' ')}`,
    ...inner.map((point, index) => {
      const next = points[index + 2]!;
      const end = index === inner.length - 1 ? next.map(round).join(' ') : middle(point, next);
      return `Q${point.map(round).join(' ')} ${end}`;
    }),
  ].join('');
}

interface Step {
  x: number;
  y: number;
  width: number;
  depth: number;
  rise: number;
  paint: readonly string[];
}

/** One step of a hill: its earth wall, and on it a field with a grassy rim. */
function step(
  { x, y, width, depth, rise, paint }: Step,
  between: (from: number, to: number) => number,
): string {
  const bays = between(4, 6);
  const turn = between(0, 6);
  const at = (angle: number, drop = 0): Point => {
    const bay = 1 + 0.07 * Math.sin(bays * angle + turn) + 0.04 * Math.sin(9 * angle + turn);
    return [x + Math.cos(angle) * width * bay, y + Math.sin(angle) * depth * bay + drop];
  };
  const arc = (from: number, to: number, drop = 0) =>
    Array.from({ length: 33 }, (_, index) => at(from + ((to - from) * index) / 32, drop));
  const front = smooth(arc(0, Math.PI));
  const wall = `${smooth(arc(0, Math.PI, rise))}L${at(Math.PI).map(round).join(' ')}L${at(0).map(round).join(' ')}Z`;
  return [
    `<path d="${wall}" fill="${fade('#5FB258', '#3C9159@.7', '#2A7A5A')}"/>`,
    `<path d="${smooth(arc(0, 2 * Math.PI))}Z" fill="${fade(...paint)}" stroke="#8ACB62" stroke-width="4"/>`,
    `<path d="${front}" fill="none" stroke="#6DBB52" stroke-width="${round(rise * 0.3)}" stroke-linecap="round"/>`,
    `<path d="${front}" fill="none" stroke="#D2F08C" stroke-width="${round(rise * 0.13)}" stroke-linecap="round" transform="translate(0 ${round(-rise * 0.09)})"/>`,
  ].join('');
}

/** A terraced hill, its top at 0, 0. */
function hill(levels: number): string {
  const between = dice(5);
  return Array.from({ length: levels }, (_, index) => {
    const level = levels - 1 - index;
    return step(
      {
        x: level * 9,
        y: level * 31 + level ** 2 * 0.9,
        width: 92 + level * 52 + level ** 2 * 4,
        depth: 20 + level * 8,
        rise: 15 + level * 1.4,
        paint: level % 3 === 2 ? YOUNG : level ? MIRROR : YOUNG,
      },
      between,
    );
  }).join('');
}

const summit = (levels: number) =>
  [hill(levels), at({ x: 62, y: 6, scale: 0.72 }, shelter()), at({ x: -16, scale: 0.8 }, flameTree())].join(
    '',
  );

/** Three blades. */
function seedling(x: number, y: number, height: number): string {
  const foot = `M${round(x)} ${round(y)}`;
  const blade = (side: number, up: number) =>
    `${foot}q${round(side * 0.1)} ${round(-up * 0.7)} ${round(side)} ${round(-up)}`;
  return blade(-height * 0.6, height) + blade(height * 0.1, height * 1.5) + blade(height * 0.7, height * 0.9);
}

interface Field {
  /** The far rim, from left to right. */
  rim: readonly Point[];
  /** Where the next field begins. */
  bottom: number;
  paint: readonly string[];
  /** Of the young rice that stands in rows. */
  rice?: string;
}

/** A near field: it falls away behind its far rim. */
function field({ rim, bottom, paint, rice }: Field, size: number): string {
  const edge = smooth(rim);
  const [[left], [right]] = [rim[0]!, rim.at(-1)!];
  const top = Math.min(...rim.map(([, y]) => y));
  const between = dice(3);
  let growth = '';
  for (let row = 0, y = top + 70; y < bottom + 20; row++, y += 38 + row * 6) {
    const height = (12 + row * 2.4) * size;
    for (let x = left + (row % 2) * 40; x < right; x += 74 + row * 6) {
      const [foot, wide] = [y + 12 * Math.sin(x / 170 + 1) + between(-3, 3), between(60, 130)];
      growth += rice ? seedling(x, foot, height) : `M${round(x + wide)} ${round(foot - 20)}h${round(wide)}`;
    }
  }
  return [
    `<path d="${edge}V${bottom + 60}H${left}Z" fill="${fade(...paint)}"/>`,
    `<path d="${growth}" fill="none" stroke="${rice ?? '#FFFFFF'}" stroke-width="5" stroke-linecap="round" opacity="${rice ? 0.5 : 0.3}"/>`,
    `<path d="${edge}" fill="none" stroke="#3D8F5A" stroke-width="${30 * size}" transform="translate(0 ${7 * size})"/>`,
    `<path d="${edge}" fill="none" stroke="#74BF5C" stroke-width="${22 * size}"/>`,
    `<path d="${edge}" fill="none" stroke="#CDEB90" stroke-width="${7 * size}" transform="translate(0 ${-7 * size})"/>`,
  ].join('');
}

const NEAR_WATER = ['#9BDDE6', '#74C6DC', '#5FB8D4'] as const;
const NEAR_RICE = ['#A6E0CE', '#86D0B4', '#6FBE9C'] as const;
const LAST_RICE = ['#A9D97E', '#7FC06A', '#55A260'] as const;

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

export const terraces: Place = {
  upright: () =>
    framed(
      upright,
      sky(upright),
      sea(upright),
      at({ x: 446, y: 236, scale: 0.78 }, summit(11)),
      field(
        {
          rim: [
            [-20, 860],
            [200, 850],
            [500, 880],
            [840, 840],
          ],
          bottom: 1060,
          paint: NEAR_WATER,
        },
        1,
      ),
      field(
        {
          rim: [
            [-20, 1060],
            [200, 1090],
            [480, 1040],
            [700, 1080],
            [840, 1050],
          ],
          bottom: 1350,
          paint: NEAR_RICE,
          rice: '#5BA556',
        },
        1,
      ),
      field(
        {
          rim: [
            [-20, 1330],
            [180, 1350],
            [420, 1400],
            [640, 1330],
            [840, 1360],
          ],
          bottom: 1640,
          paint: LAST_RICE,
          rice: '#3F8C52',
        },
        1.2,
      ),
      at({ x: 706, y: 1440, scale: 0.6 }, egret()),
    ),
  wide: () =>
    framed(
      wide,
      sky(wide),
      sea(wide),
      at({ x: 640, y: 290 }, summit(12)),
      field(
        {
          rim: [
            [-20, 640],
            [500, 620],
            [1200, 670],
            [1900, 630],
            [2420, 650],
          ],
          bottom: 860,
          paint: NEAR_WATER,
        },
        1,
      ),
      field(
        {
          rim: [
            [-20, 860],
            [500, 890],
            [1200, 850],
            [1900, 890],
            [2420, 850],
          ],
          bottom: 1130,
          paint: NEAR_RICE,
          rice: '#5BA556',
        },
        1,
      ),
      field(
        {
          rim: [
            [-20, 1130],
            [500, 1100],
            [1200, 1150],
            [1900, 1100],
            [2420, 1150],
          ],
          bottom: 1350,
          paint: LAST_RICE,
          rice: '#3F8C52',
        },
        1.2,
      ),
      at({ x: 1610, y: 1090, scale: 0.72 }, egret()),
    ),
};
