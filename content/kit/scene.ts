import { afloat } from './afloat';
import { at, fade, glow, once, picture, round, tint } from './draw';
import { thing } from './drawing';
import { cornerLeaves, palm } from './palms';

/** The beach behind every screen: sky, islands, sea, foam and sand. It stays calm where letters are read. */

export interface Light {
  sky: readonly [string, string, string];
  sun: string;
  cloud: readonly [string, string];
  hills: readonly [string, string, string, string];
  sea: readonly [string, string, string, string];
  shallow: string;
  foam: string;
  wet: string;
  sand: readonly [string, string, string];
  grains: readonly [string, string];
  /** What it leaves of the colours of palms and boats. */
  tint?: readonly [red: number, green: number, blue: number];
}

export const LIGHTS = {
  morning: {
    sky: ['#3FB2E3', '#86DAF0', '#E2F9EF'],
    sun: '#FFFFFF',
    cloud: ['#FFFFFF', '#E6F8FA'],
    hills: ['#7CC8CF', '#A8DFE0', '#3FA88F', '#7CCDB4'],
    sea: ['#2AA6C6', '#2FC1CB', '#7FE3D6', '#BFF2E2'],
    shallow: '#8FE0DE',
    foam: '#FFFFFF',
    wet: '#E2BC80',
    sand: ['#FFEBBE', '#FBD898', '#EDB768'],
    grains: ['#D9A05A', '#FFF3D2'],
  },
  noon: {
    sky: ['#2E9FE0', '#6FD0F2', '#D5F6FA'],
    sun: '#FFFFFF',
    cloud: ['#FFFFFF', '#DDF3FB'],
    hills: ['#6DBFD2', '#9CDBE2', '#2F9C93', '#6BC7B8'],
    sea: ['#1B8FC4', '#22B2CF', '#6FDDD9', '#B6F0E4'],
    shallow: '#84DDE0',
    foam: '#FFFFFF',
    wet: '#DDB67C',
    sand: ['#FFF0CC', '#FBDDA3', '#EDBE74'],
    grains: ['#D2A264', '#FFF7E0'],
  },
  /** Hard levels: the same beach after sunset. */
  dusk: {
    sky: ['#3C4FA3', '#7A74C9', '#F2C3D0'],
    sun: '#FFD9B8',
    cloud: ['#D9C8F2', '#B7A6DE'],
    hills: ['#7D7CC0', '#A99BD2', '#3B6D93', '#6A93B4'],
    sea: ['#2F5FA3', '#3A83B5', '#6FB6CB', '#B9DCE0'],
    shallow: '#8CC3D4',
    foam: '#F4F1FF',
    wet: '#B08E93',
    sand: ['#EED3C0', '#DDB7A0', '#BC8E82'],
    grains: ['#9C7270', '#F7E6DA'],
    tint: [0.86, 0.74, 0.98],
  },
  /** Bonus levels: the sun stands over the sea. */
  golden: {
    sky: ['#4BB6D6', '#A9E3DA', '#FFF0B8'],
    sun: '#FFF6C4',
    cloud: ['#FFFDF0', '#FFEFC2'],
    hills: ['#8CCBBE', '#BCE3C8', '#4BA888', '#8FD0A2'],
    sea: ['#2BA3B8', '#3FC1BD', '#9BE6C6', '#DDF5CF'],
    shallow: '#A8E6D0',
    foam: '#FFFDF0',
    wet: '#E3B46A',
    sand: ['#FFEDB4', '#FFD98A', '#F2B654'],
    grains: ['#DC9C3E', '#FFF8D8'],
  },
} satisfies Record<string, Light>;

export interface Decor {
  kind: 'palm' | 'leaves' | 'cloud' | 'hill' | 'hibiscus' | 'sailboat' | 'island' | 'shell' | 'crab';
  x: number;
  /** Palms, flowers and what swims: their foot or middle. */
  y?: number;
  size?: number;
  /** Palms: height and lean of the trunk. */
  height?: number;
  lean?: number;
  mirrored?: boolean;
}

export interface SceneLayout {
  width: number;
  height: number;
  horizon: number;
  shore: number;
  light: Light;
  decor: readonly Decor[];
  /** The picture's own size, when it is not the layout's. */
  scale?: number;
}

/** The same picture on every run, yet no pattern that the eye finds. */
export function dice(seed: number): (from: number, to: number) => number {
  let state = seed;
  return (from, to) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return from + ((to - from) * state) / 2 ** 32;
  };
}

const CLOUD =
  'M-120 30C-165 30 -165 -18 -122 -18C-118 -58 -62 -70 -40 -42C-22 -88 52 -84 62 -34C92 -52 132 -28 122 2C158 2 156 30 124 30Z';

/** About 250 wide. */
export const cloud = (light: Light) => `<path d="${CLOUD}" fill="${fade(...light.cloud)}"/>`;

function drawDecor(decor: Decor, layout: SceneLayout): string {
  const { kind, x, y = 0, size = 1, height = 500, lean = 0, mirrored = false } = decor;
  const scale: [number, number] = [mirrored ? -size : size, size];
  const { light, horizon } = layout;
  switch (kind) {
    case 'cloud':
      return at({ x, y, scale, opacity: 0.8 }, cloud(light));
    case 'hill': {
      const isFar = size < 0.9;
      const paint = isFar ? fade(light.hills[0], light.hills[1]) : fade(light.hills[2], light.hills[3]);
      const hill = 'M-200 2C-143 -40 -105 -98 -40 -98C9 -98 20 -55 66 -58C119 -60 142 -8 190 2Z';
      return at({ x, y: horizon, scale }, `<path d="${hill}" fill="${paint}"/>`);
    }
    case 'palm':
      return at({ x, y, scale: [mirrored ? -1 : 1, 1] }, palm(height, lean, size));
    case 'leaves':
      return at({ x, y, scale }, once('corner-leaves', cornerLeaves));
    case 'sailboat':
    case 'island':
      return at({ x, y, scale }, afloat(kind, 90));
    default:
      return at({ x, y, scale }, thing(kind, 90));
  }
}

function shoreLine(width: number, y: number, height: number): string {
  const step = 250;
  let path = `M-20 ${y}`;
  for (let x = -20, up = true; x < width; x += step, up = !up) {
    path += `q${step / 2} ${up ? -24 : 26} ${step} ${up ? 4 : -4}`;
  }
  return `${path}V${height + 10}H-20Z`;
}

/** What lies behind a place, as far as the horizon: sky, sun, clouds and far hills. */
export function sky(layout: SceneLayout): string {
  const { width, horizon, light, decor } = layout;
  return [
    `<rect width="${width}" height="${horizon + 4}" fill="${fade(...light.sky)}"/>`,
    `<circle cx="${width * 0.62}" cy="${horizon - 90}" r="${horizon * 0.75}" fill="${glow(`${light.sun}/.75`, `${light.sun}/0`)}"/>`,
    ...decor.filter(isFar).map((one) => drawDecor(one, layout)),
  ].join('');
}

const isFar = ({ kind }: Decor) => kind === 'cloud' || kind === 'hill';

/** Open water with its glints, from the horizon to a little below the shore. */
export function sea({ width, horizon, shore, light }: SceneLayout, between = dice(7)): string {
  const shapes = [
    `<rect y="${horizon}" width="${width}" height="${shore - horizon + 60}" fill="${fade(...light.sea)}"/>`,
  ];
  for (let index = 0; index < (width * (shore - horizon)) / 3400; index++) {
    const depth = between(0.02, 0.86);
    const length = (26 + 55 * depth) * between(0.8, 1.2);
    const [x, y] = [between(-30, width), horizon + depth * (shore - horizon)];
    const place = `x="${round(x)}" y="${round(y)}" width="${round(length)}" height="${round(1.8 + 4 * depth)}"`;
    shapes.push(`<rect ${place} rx="3" fill="#FFFFFF" opacity="${round(between(0.18, 0.45))}"/>`);
  }
  return shapes.join('');
}

/** Shallow water, foam and dry sand, down to the lower edge. */
export function beach({ width, height, shore, light }: SceneLayout, between = dice(7)): string {
  const shapes = [
    `<path d="${shoreLine(width, shore - 34, height)}" fill="${light.shallow}" opacity=".75"/>`,
    `<path d="${shoreLine(width, shore - 4, height)}" fill="${light.foam}"/>`,
    `<path d="${shoreLine(width, shore + 10, height)}" fill="${light.wet}"/>`,
    `<path d="${shoreLine(width, shore + 36, height)}" fill="${fade(...light.sand)}"/>`,
  ];
  for (let index = 0; index < (width * (height - shore)) / 3600; index++) {
    const [x, y] = [between(0, width), between(shore + 60, height)];
    const paint = light.grains[index % 2];
    shapes.push(
      `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(between(2, 5))}" ry="1.8" fill="${paint}" opacity=".55"/>`,
    );
  }
  return shapes.join('');
}

/** Things that have colours of their own, in the light of a scene. */
export const lit = (light: Light, shapes: string) =>
  light.tint ? `<g filter="${tint(...light.tint)}">${shapes}</g>` : shapes;

/** What stands in the place itself: all decor but clouds and hills. */
export const nearDecor = (layout: SceneLayout) =>
  lit(
    layout.light,
    layout.decor
      .filter((one) => !isFar(one))
      .map((one) => drawDecor(one, layout))
      .join(''),
  );

/** A whole picture in the layout's units. */
export function framed({ width, height, scale = 1 }: SceneLayout, ...shapes: string[]): string {
  return picture(width * scale, height * scale, shapes.join(''), { x: 0, y: 0, width, height });
}

/** The beach. `back` lies on it behind palms and leaves, `front` over everything else. */
export function scene(layout: SceneLayout, { back = '', front = '' } = {}): string {
  const between = dice(7);
  return framed(
    layout,
    sky(layout),
    sea(layout, between),
    beach(layout, between),
    back,
    nearDecor(layout),
    front,
  );
}
