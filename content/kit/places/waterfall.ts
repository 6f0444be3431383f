/*
 * Paints a waterfall with its pool among rocks and palms, much of it scattered at random. Each
 * format makes one source of random numbers and passes it through the towers, leaves, water and
 * ground, which draw from it in the order of the calls; a call added or moved can therefore change
 * the shapes after it. The heights `water` and `shore` are shared as well, so that far bank, fall,
 * pool and ground meet.
 */
import { UPRIGHT_SIZE, WIDE_SIZE } from '../beaches';
import { at, fade, glow, round } from '../draw';
import { bushes, fanPalm, frangipani, slitLeaf, thicket } from '../jungle';
import { dice, framed, LIGHTS, type Light, type SceneLayout, sky } from '../scene';
import { fall, spray } from './cascade';
import type { Place } from './Place';
import { tuft } from './tuft';

/** A grove of fan palms inland, where a waterfall fills a pool. */

const GROVE: Light = {
  ...LIGHTS.morning,
  sky: ['#63C6DF', '#A9E8E4', '#F1FBE0'],
  sun: '#FFFBD6',
};

/**
 * Follows whatever dice() returns: a function that is called with a lower and an upper limit, as
 * in between(50, 130).
 */
type Random = ReturnType<typeof dice>;

/**
 * The three paints grow deeper from the far towers to the near thicket, which sets the distances
 * apart.
 */
const FAR = fade('#A5DFCF', '#D3F3E2@.5');
const MIDDLE = fade('#6FC6A8', '#A8E0C8@.6');
const NEAR = fade('#63C184', '#2E9C7C@.3', '#1C7F78');

/** A round tower of rock under leaves, as they stand in the mist behind the grove. */
function tower(x: number, top: number, width: number, paint: string, foot: number, between: Random): string {
  const half = width / 2;
  // Pairs of x and y: x in halves of the width from the middle, y in whole widths below the top.
  // For tower(600, 130, 210) the first pair gives 495, 445 and the highest point, 0.3 and 0, gives
  // 631.5, 130. A wider tower therefore has longer shoulders too.
  const edge = [-1, 1.5, -0.86, 0.5, -0.4, 0.06, 0.3, 0, 0.8, 0.4, 1, 1.5];
  const line = edge.map((part, index) => (index % 2 ? top + part * width : x + part * half));
  return `<path d="${thicket(line, width * 0.2, foot, between)}" fill="${paint}"/>`;
}

/** From the water's edge down. Spots of light lie on it, which the leaves let through. */
function glade(width: number, shore: number, height: number, between: Random): string {
  // A wavy edge, moved down by `by`, with everything below it filled. The waves are 300 long and
  // end 6 lower and 6 higher in turn, so the edge does not drift. It starts left of the picture
  // and stops only at or beyond the right side; the 10 below the height keeps the lower edge
  // covered.
  const bank = (by: number) => {
    let path = `M-20 ${shore + by}`;
    for (let x = -20, up = true; x < width; x += 300, up = !up)
      path += `q150 ${up ? -26 : 28} 300 ${up ? 6 : -6}`;
    return `${path}V${height + 10}H-20Z`;
  };
  // One spot for every 26000 square units, so that both formats look equally dense: 1000 by 500
  // gives 19. The centres keep 60 below the shore, and as a spot reaches at most 39 upwards, none
  // rises above that line.
  const spots = Array.from({ length: Math.round((width * (height - shore)) / 26000) }, () => {
    const size = between(50, 130);
    return `<ellipse cx="${round(between(0, width))}" cy="${round(between(shore + 60, height))}" rx="${round(size)}" ry="${round(size * 0.3)}"/>`;
  });
  // Denser than the spots, one for every 9000. Each tuft is path data that starts with its own M,
  // so all of them can be joined into one path below.
  const blades = Array.from({ length: Math.round((width * (height - shore)) / 9000) }, () =>
    tuft(between(0, width), between(shore + 60, height), between(10, 17)),
  );
  // The same edge three times: a pale strip of shallow water 26 above the shore, a dark rim on it,
  // and the grass 14 lower, which leaves the rim showing.
  return [
    `<path d="${bank(-26)}" fill="#C4F3DF" opacity=".6"/>`,
    `<path d="${bank(0)}" fill="#4E9B6C"/>`,
    `<path d="${bank(14)}" fill="${fade('#BFE494', '#8FCE7C', '#57AB68')}"/>`,
    `<g fill="${glow('#F4FBC4/.6', '#F4FBC4/.35@.6', '#F4FBC4/0')}">${spots.join('')}</g>`,
    `<path d="${blades.join('')}" fill="none" stroke="#4FA564" stroke-width="3.5" stroke-linecap="round" opacity=".5"/>`,
  ].join('');
}

/**
 * Thickens downwards over the 300 above the water. Painted after the towers and before the near
 * thicket, it veils only what is far away.
 */
const mist = (width: number, water: number) =>
  `<rect y="${water - 300}" width="${width}" height="300" fill="${fade('#E9F9EA/0', '#E9F9EA/.85')}"/>`;

/** Bushes along the far side of the pool. */
function farBank(width: number, water: number, between: Random): string {
  const line = [-30, water - 110];
  // The list holds x and y in turn. It goes on past the right side so that the bushes do not end
  // within the picture.
  for (let x = 120; x < width + 200; x += 150) line.push(x, water - between(96, 130));
  return `<path d="${thicket(line, 38, water, between)}" fill="${fade('#55B98D', '#2A917F')}"/>`;
}

function pool(width: number, top: number, bottom: number, between: Random): string {
  // Depth runs from the far side to the near one, and glints grow with it: at 0.1 they are 2.25
  // high and at 0.55 of their drawn length, at 0.9 they are 4.25 high and at 0.95.
  const glints = Array.from({ length: Math.round((width * (bottom - top)) / 5000) }, () => {
    const depth = between(0.1, 0.9);
    return `<rect x="${round(between(-20, width))}" y="${round(top + depth * (bottom - top))}" width="${round(between(30, 70) * (0.5 + depth / 2))}" height="${round(2 + 2.5 * depth)}" rx="2"/>`;
  });
  // Reaches 60 below `bottom`, so that no gap opens where the wavy bank of the glade dips below
  // the shore.
  return [
    `<rect y="${top}" width="${width}" height="${bottom - top + 60}" fill="${fade('#2A9FA4', '#4CC8BD@.5', '#9CE8D2')}"/>`,
    `<g fill="#FFFFFF" opacity=".32">${glints.join('')}</g>`,
  ].join('');
}

const FLOOR = ['#14664F', '#1F8A62', '#6CCB84'] as const;
/**
 * Darker than FLOOR, for the two leaves painted first, so that the front one stands out from them.
 */
const FLOOR_BACK = ['#0E5446', '#146550', '#2A9468'] as const;

/** In a lower left corner at 0, 0. */
const floorLeaves = () =>
  [
    at({ x: 96, y: 30, turn: 58, scale: 0.95 }, slitLeaf(FLOOR_BACK)),
    at({ x: -6, y: -60, turn: -8, scale: 0.9 }, slitLeaf(FLOOR_BACK)),
    at({ x: 26, y: 10, turn: 26, scale: 1.1 }, slitLeaf(FLOOR)),
  ].join('');

const flowers = (x: number, y: number, scale = 1) =>
  at({ x, y, scale }, at({ x: -52, y: 26, scale: 0.8 }, frangipani()), at({ turn: 20 }, frangipani()));

function upright(): string {
  const between = dice(5);
  const { width, height } = UPRIGHT_SIZE;
  const [water, shore] = [930, 1075];
  const layout: SceneLayout = {
    ...UPRIGHT_SIZE,
    light: GROVE,
    decor: [{ kind: 'cloud', x: 480, y: 130, size: 0.7 }],
  };
  // The fall ends 10 below the water's edge and the pool is painted over that end, so the fall
  // seems to drop into it. The spray comes after the pool and has to keep the x of the fall, here
  // 142.
  return framed(
    layout,
    sky(layout),
    tower(600, 130, 210, FAR, water, between),
    tower(420, 250, 170, FAR, water, between),
    tower(684, 270, 250, MIDDLE, water, between),
    tower(490, 350, 150, MIDDLE, water, between),
    mist(width, water),
    `<path d="${thicket(
      [-40, 170, 40, 150, 90, 196, 210, 200, 270, 180, 340, 260, 366, 420, 420, 600, 430, 800],
      56,
      water,
      between,
    )}" fill="${NEAR}"/>`,
    bushes([296, 262, 322, 350, 290, 400, 10, 250, 30, 380, 372, 520], 34, '#8FDB92', between),
    farBank(width, water, between),
    fall(142, 206, water + 10, between),
    pool(width, water, shore, between),
    spray(142, water + 10, 96),
    glade(width, shore, height, between),
    at({ x: 862, y: 1150 }, fanPalm(860, -120, 1.05)),
    at({ x: width, y: 1590, scale: [-1, 1] }, floorLeaves()),
    flowers(740, 1484),
  );
}

function wide(): string {
  const between = dice(5);
  const { width, height } = WIDE_SIZE;
  const [water, shore] = [720, 850];
  const layout: SceneLayout = {
    ...WIDE_SIZE,
    light: GROVE,
    decor: [
      { kind: 'cloud', x: 1080, y: 190, size: 0.7 },
      { kind: 'cloud', x: 1620, y: 230, size: 0.7 },
    ],
  };
  // Only the sky gets a horizon of 700, in a copy; the frame receives the layout unchanged. The
  // near thicket follows the mist and stays clear, while the towers before it fade towards their
  // feet.
  return framed(
    layout,
    sky({ ...layout, horizon: 700 }),
    tower(1250, 190, 260, FAR, water, between),
    tower(1520, 120, 250, FAR, water, between),
    tower(2230, 90, 330, FAR, water, between),
    tower(980, 330, 230, MIDDLE, water, between),
    tower(1700, 280, 260, MIDDLE, water, between),
    tower(1950, 210, 300, MIDDLE, water, between),
    tower(2330, 330, 300, MIDDLE, water, between),
    mist(width, water),
    `<path d="${thicket(
      [
        -40, 60, 180, 40, 400, 96, 560, 70, 640, 130, 760, 136, 830, 110, 900, 190, 930, 330, 980, 480, 1000,
        640,
      ],
      62,
      water,
      between,
    )}" fill="${NEAR}"/>`,
    bushes(
      [
        850, 210, 884, 330, 846, 420, 910, 520, 90, 170, 250, 260, 60, 360, 180, 470, 330, 200, 470, 180, 520,
        330, 440, 460, 300, 600, 40, 620, 560, 560,
      ],
      46,
      '#7FD08C',
      between,
    ),
    farBank(width, water, between),
    fall(625, 176, water + 10, between),
    pool(width, water, shore, between),
    spray(625, water + 10, 140),
    glade(width, shore, height, between),
    at({ x: 1618, y: 900 }, fanPalm(470, 30, 0.88)),
    at({ x: 2132, y: 960 }, fanPalm(530, 30, 1.2)),
    at({ x: 270, y: 960 }, fanPalm(520, -20, 1.15)),
    at({ x: 2190, y: 1320, scale: [-1.1, 1.1] }, floorLeaves()),
    flowers(2216, 1152, 1.2),
  );
}

export const waterfall: Place = { upright, wide };
