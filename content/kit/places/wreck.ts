import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, fade, once, round } from '../draw';
import { beach, framed, type Light, type SceneLayout, sea, sky } from '../scene';
import { anchor } from './anchor';
import type { Place } from './Place';
import { rock, type Stone } from './rocks';
import { ship } from './ship';

/** Green light between high rocks. */
const SHADE: Light = {
  sky: ['#58BFD0', '#A5E3DC', '#F0FAE0'],
  sun: '#FFFFF0',
  cloud: ['#FFFFFF', '#E3F6EC'],
  hills: ['#8CCBC6', '#BFE6D8', '#4FA39C', '#8CCBB4'],
  sea: ['#3FA9A6', '#2FB39E', '#6FD3B4', '#C2F0D2'],
  shallow: '#A4E6C8',
  foam: '#FFFFFF',
  wet: '#B4BE8C',
  sand: ['#FBF5DA', '#E9E5BA', '#B5C48F'],
  grains: ['#9FAE78', '#FFFDEC'],
};

const MOSSY: Stone = ['#9CCFA0', '#6E9F98', '#42727A'];

/** A pillar of the cliff with bushes on its head, `width` wide and `height` high, 0, 0 being the middle of its foot. */
function pillar(width: number, height: number): string {
  const w = width / 2;
  const p = (x: number, y: number) => `${round(x * w)} ${round(y)}`;
  const top = -height;
  const bushes = [
    `M${p(-1.06, top + 26)}C${p(-1.34, top - 4)} ${p(-1, top - 30)} ${p(-0.7, top - 22)}C${p(-0.6, top - 54)} ${p(0, top - 58)} ${p(0.12, top - 34)}`,
    `C${p(0.4, top - 52)} ${p(0.86, top - 40)} ${p(0.84, top - 14)}C${p(1.24, top - 10)} ${p(1.3, top + 18)} ${p(1.08, top + 34)}`,
    `C${p(1.02, top + 74)} ${p(0.78, top + 70)} ${p(0.74, top + 36)}C${p(0.62, top + 52)} ${p(0.46, top + 48)} ${p(0.42, top + 32)}`,
    `C${p(0.34, top + 96)} ${p(0.06, top + 96)} ${p(0.04, top + 34)}C${p(-0.1, top + 50)} ${p(-0.24, top + 46)} ${p(-0.3, top + 30)}`,
    `C${p(-0.38, top + 70)} ${p(-0.66, top + 68)} ${p(-0.7, top + 30)}C${p(-0.8, top + 48)} ${p(-1, top + 46)} ${p(-1.06, top + 26)}Z`,
  ];
  return [
    `<path d="M${p(-1.06, 6)}C${p(-0.92, top * 0.3)} ${p(-1.12, top * 0.6)} ${p(-0.96, top)}L${p(0.94, top)}C${p(1.1, top * 0.7)} ${p(0.9, top * 0.4)} ${p(1.16, 6)}Z" fill="${fade('#8CC4B0', '#5F9E9C@.35', '#3E7C88')}"/>`,
    `<path d="M${p(-1.06, 6)}C${p(-0.92, top * 0.3)} ${p(-1.12, top * 0.6)} ${p(-0.96, top)}L${p(-0.4, top)}C${p(-0.62, top * 0.7)} ${p(-0.3, top * 0.34)} ${p(-0.56, 6)}Z" fill="#2B6472" opacity=".32"/>`,
    `<path d="M${p(0.36, top * 0.74)}Q${p(0.2, top * 0.6)} ${p(0.4, top * 0.48)}T${p(0.34, top * 0.2)}" fill="none" stroke="#2B6472" stroke-width="5" stroke-linecap="round" opacity=".3"/>`,
    `<path d="${bushes.join('')}" fill="${fade('#A5DB7E', '#4FAE6C@.5', '#2A8467')}"/>`,
  ].join('');
}

/** The left wall of the cove: it comes down to the water in steps, 430 wide and 700 high. */
const cliff = () =>
  [
    at({ x: 20 }, pillar(190, 650)),
    at({ x: 150 }, pillar(150, 520)),
    at({ x: 250 }, pillar(130, 370)),
    at({ x: 330 }, pillar(104, 210)),
    at({ x: 396, y: 6, scale: 0.5 }, rock(2, MOSSY)),
    at({ x: 440, y: 6, scale: 0.45 }, rock(1, MOSSY)),
    '<path d="M-40 8H120M150 6Q240 0 330 8T480 8M510 10H540" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" opacity=".8"/>',
  ].join('');

const upright: SceneLayout = {
  ...UPRIGHT_SIZE,
  horizon: 330,
  light: SHADE,
  decor: [{ kind: 'hill', x: 420, size: 0.8 }],
};
const wide: SceneLayout = {
  ...WIDE_SIZE,
  shore: 925,
  light: SHADE,
  decor: [{ kind: 'hill', x: 1300, size: 1.2 }],
};

export const wreck: Place = {
  upright: () =>
    framed(
      upright,
      sky(upright),
      sea(upright),
      at({ x: 0, y: 372, scale: 0.46 }, once('cliff', cliff)),
      at({ x: 820, y: 376, scale: [-0.5, 0.5] }, once('cliff', cliff)),
      at({ x: 424, y: 374, scale: 0.53 }, ship()),
      beach(upright),
      at({ x: 692, y: 1504, scale: 0.52 }, anchor()),
    ),
  wide: () =>
    framed(
      wide,
      sky(wide),
      sea(wide),
      at({ x: 0, y: 700 }, once('cliff', cliff)),
      at({ x: 2400, y: 730, scale: [-1.1, 1.1] }, once('cliff', cliff)),
      beach(wide),
      at({ x: 560, y: 900 }, ship()),
      at({ x: 1720, y: 1168, scale: 0.62 }, anchor()),
    ),
};
