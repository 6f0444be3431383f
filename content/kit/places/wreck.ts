/*
 * Paints a ship in a cove between high rocks, upright and wide. One drawing of a cliff makes both
 * walls: it stands plain on the left and mirrored by a negative x scale on the right. The formats
 * differ in the order of their parts: the upright ship is painted before the beach and lies out in
 * the water, the wide one after it, close to the viewer.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, once } from '../draw';
import { beach, framed, type Light, type SceneLayout, sea, sky } from '../scene';
import { anchor } from './anchor';
import type { Place } from './Place';
import { pillar } from './pillar';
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
  wet: '#CFC08E',
  sand: ['#FFF6DA', '#F3E6BA', '#D2CC94'],
  grains: ['#B5AC78', '#FFFDEC'],
};

/**
 * From light to dark, for the two rocks at the foot of the cliff.
 */
const MOSSY: Stone = ['#9CCFA0', '#6E9F98', '#42727A'];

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

/** Rocks before the cove. */
const stack = () =>
  [
    at({ x: 96 }, pillar(110, 250)),
    pillar(140, 430),
    '<path d="M-110 8Q-40 0 40 8T190 8" fill="none" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round" opacity=".8"/>',
  ].join('');

const upright: SceneLayout = {
  ...UPRIGHT_SIZE,
  horizon: 236,
  light: SHADE,
  decor: [{ kind: 'hill', x: 420, size: 0.8 }],
};
/**
 * The shore is set after the spread and so wins over any in WIDE_SIZE, while the horizon is left
 * as it comes from there.
 */
const wide: SceneLayout = {
  ...WIDE_SIZE,
  shore: 925,
  light: SHADE,
  decor: [
    { kind: 'cloud', x: 1720, y: 210, size: 0.9 },
    { kind: 'hill', x: 1300, size: 1.2 },
  ],
};

export const wreck: Place = {
  // The walls leave the middle open: the left one, 430 wide, ends near x 198 at scale 0.46, the
  // right one reaches from 820 back to 605. The ship at 450 needs that gap.
  upright: () =>
    framed(
      upright,
      sky(upright),
      sea(upright),
      at({ x: 0, y: 274, scale: 0.46 }, once('cliff', cliff)),
      at({ x: 820, y: 278, scale: [-0.5, 0.5] }, once('cliff', cliff)),
      at({ x: 450, y: 272, scale: 0.37 }, ship()),
      beach(upright),
      at({ x: 700, y: 1494, scale: 0.5 }, anchor()),
    ),
  // Here the gap runs from 430 to about 1927. The ship stands at y 898, just above the shore of
  // 925, and must follow the beach or the sand could cover its hull.
  wide: () =>
    framed(
      wide,
      sky(wide),
      sea(wide),
      at({ x: 0, y: 700 }, once('cliff', cliff)),
      at({ x: 2400, y: 730, scale: [-1.1, 1.1] }, once('cliff', cliff)),
      at({ x: 1690, y: 640, scale: 0.6 }, stack()),
      beach(wide),
      at({ x: 680, y: 898, scale: 0.93 }, ship()),
      at({ x: 1640, y: 1158, scale: 0.62 }, anchor()),
    ),
};
