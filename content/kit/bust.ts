import { SHADOW } from './colours';
import { at, fade, glow, picture, round, soft } from './draw';
import { boxOf, hero, heroPictures, pictureKey } from './hero';

/** Penna in the round window of a speech box. Her head and quill may rise above it, her body stays inside. */

const RADIUS = 121;
const SIZE = 0.93;
/** The point of `hero.svg` that lies in the middle of the window. */
const MIDDLE = { x: 200, y: 176 };
/** What moves while she speaks; all else is one picture. */
const MOVING = ['eye_left', 'eye_right', 'beak_lower', 'beak'];

const MOVING_KEYS = [
  ...['eye_left', 'eye_right'].flatMap((bone) => [pictureKey(bone), pictureKey(bone, 'shut')]),
  pictureKey('beak_lower'),
  pictureKey('beak_lower', 'open'),
  pictureKey('beak'),
];

export const BUST = { width: 270, height: 360, scale: SIZE, middle: RADIUS - 180 };

export function roundWindow(): string {
  return [
    `<circle cy="8" r="130" fill="${SHADOW}" opacity=".3" filter="${soft(4)}"/>`,
    `<circle cy="6" r="132" fill="#B8703C"/>`,
    '<circle r="132" fill="#FFFDF4"/>',
    `<circle r="${RADIUS}" fill="${fade('#0C5E7C', '#2BB9C4')}"/>`,
    `<circle r="${RADIUS}" fill="${glow('#7FE3D6/.5', '#7FE3D6/0')}"/>`,
  ].join('');
}

/** The bust and its moving parts; the skeleton scales these by `BUST.scale`. */
export function bustPictures(): Record<string, string> {
  const { width, height } = BUST;
  const clip = `<clipPath id="window"><path d="M${-width} ${-height}H${width}V0H${RADIUS}A${RADIUS} ${RADIUS} 0 0 1 ${-RADIUS} 0H${-width}Z"/></clipPath>`;
  const figure = at(
    { x: (200 - MIDDLE.x) * SIZE, y: (434 - MIDDLE.y) * SIZE, scale: SIZE },
    hero('idle', MOVING),
  );
  const parts = Object.entries(heroPictures()).filter(([key]) => MOVING_KEYS.includes(key));
  return {
    bust_png: picture(width, height, `${clip}<g clip-path="url(#window)">${figure}</g>`, {
      x: -width / 2,
      y: RADIUS - height,
      width,
      height,
    }),
    ...Object.fromEntries(parts),
  };
}

/** Where a moving part lies, seen from the middle of the window. */
export function bustPlace(bone: string, look = ''): readonly [number, number] {
  const { x, y, width, height } = boxOf(bone, look);
  return [round((x + width / 2 - MIDDLE.x) * SIZE), round((MIDDLE.y - y - height / 2) * SIZE)];
}
