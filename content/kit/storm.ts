/*
 * Draws the pieces of a lightning scene and animates them. `bolt` is the basic shape, reused small
 * on `boltStar` and large in `bigBolt`, while `cloud` is repeated in two rows across `stormSky`.
 * `stormSkeleton` takes no drawings, just picture names, and joins the motion of `strike` with
 * sparks, a flash and swaying stars. Their times hang together: sparks and flash are set to the
 * instant at which the bolt strikes, and bolt and stars share one loop length.
 */
import { type Key, type Motion, type Pair, skeleton } from '../../tools/packer/skeleton';
import { around, fly } from './burst';
import { at, fade, glow, picture, plate, round, soft } from './draw';

/** The lightning rush: yellow on storm blue. */

const STORM = { light: '#6FA8FF', middle: '#3563DC', dark: '#1D2F86' };
const BOLT = 'M10 -44L-27 6H-4L-11 44L27 -10H3Z';
const STAR = 'M0 -39L14 -17L39 -10L23 10L24 36L0 27L-24 36L-23 10L-39 -10L-14 -17Z';

/**
 * Fill and stroke share one paint, so the stroke simply swells the shape by half its width and
 * rounds its corners.
 */
const rounded = (path: string, paint: string, width: number) =>
  `<path d="${path}" fill="${paint}" stroke="${paint}" stroke-width="${width}" stroke-linejoin="round"/>`;

/** In a box of 100. */
export function bolt(): string {
  // Three copies of one path: the lowest, shifted by 2.5, shows as thickness, and the inner one
  // has a thinner stroke, which leaves a rim of 1.75 (half of 8 less half of 4.5).
  return [
    at({ y: 2.5 }, rounded(BOLT, '#C9700C', 8)),
    rounded(BOLT, '#E8960F', 8),
    rounded(BOLT, fade('#FFF7B0', '#FFE03D@.45', '#FFB81F'), 4.5),
    '<path d="M4 -34L-20 1" stroke="#FFFFFF" stroke-width="2.6" stroke-linecap="round" opacity=".85"/>',
  ].join('');
}

/** The mark on the board, in a box of 100. Blue, so that nobody takes it for a coin. */
export function boltStar(): string {
  // Built like `bolt`: strokes of 17 and 9 leave a pale rim of 4 around the blue.
  return [
    at({ y: 3 }, rounded(STAR, STORM.dark, 17)),
    rounded(STAR, '#E3F1FF', 17),
    rounded(STAR, fade(STORM.light, `${STORM.middle}@.6`, '#2846B8'), 9),
    at({ y: 2, scale: 0.58 }, bolt()),
  ].join('');
}

/** 100 wide. */
export function cloud(top = STORM.light, bottom = STORM.middle): string {
  const outline =
    'M-32 22C-55 22 -55 -8 -34 -8C-36 -28 -12 -36 -1 -22C10 -38 37 -28 34 -8C55 -8 55 22 32 22Z';
  return [
    `<path d="${outline}" transform="translate(0 3)" fill="${STORM.dark}" opacity=".55"/>`,
    `<path d="${outline}" fill="${fade(top, bottom)}"/>`,
    '<path d="M-29 -12C-28 -23 -15 -27 -7 -21M6 -23C13 -29 25 -25 28 -16" fill="none" stroke="#FFFFFF" stroke-width="2.4" stroke-linecap="round" opacity=".55"/>',
  ].join('');
}

/** The night sky over the sea, in a frame. */
export function stormSky(width: number, height: number): string {
  const [left, top, bottom] = [-width / 2, -height / 2, height / 2];
  // Draws at equal steps from the left edge until the right edge is reached or passed. A width of
  // 400 with a step of 90 gives 6 places, the last at 450 from the left.
  const spread = (step: number, draw: (x: number, index: number) => string) =>
    Array.from({ length: Math.ceil(width / step) + 1 }, (_, index) => draw(left + index * step, index)).join(
      '',
    );
  // The row of arcs is at least 90 longer than the picture, so `shift` may be up to 90 before the
  // right end lies bare. The surplus on the sides and below is cut off by the clip path.
  const waves = (y: number, shift: number, paint: string) =>
    `<path d="M${left - shift} ${bottom}V${y}${spread(90, () => 'q45 26 90 0')}v${height}Z" fill="${paint}"/>`;
  // Multiples of 0.618, taken modulo 1, scatter the drops without chance, so the same size gives
  // the same sky. Heights stay between a quarter and three quarters: index 0 gives 0.25, index 1
  // gives 0.559, index 2 gives 0.368.
  const rain = spread(41, (x, index) => {
    const y = round(top + height * (0.25 + 0.5 * ((index * 0.618) % 1)));
    return `<path d="M${x} ${y}l-8 24" stroke="#CFE4FF" stroke-width="3.5" stroke-linecap="round" opacity=".3"/>`;
  });
  // From back to front. The darker clouds are shifted by 85, half their step, and so look out
  // between the lighter ones before them.
  const scene = [
    plate(0, 0, width, height, 0, `fill="${fade('#1A2670', '#3558CF@.6', '#6FB4F2')}"`),
    `<circle r="${Math.min(width, height) * 0.62}" fill="${glow('#FFF3A8/.55', '#9CC8FF/.2@.55', '#9CC8FF/0')}"/>`,
    rain,
    waves(bottom - 66, 30, '#2A86C9'),
    waves(bottom - 42, 75, fade('#35B4D6', '#1668A8@.3')),
    spread(170, (x, index) =>
      at({ x: x + 85, y: top + 34 + 12 * (index % 2), scale: 2 }, cloud('#3C58C4', '#22348F')),
    ),
    spread(170, (x, index) =>
      at({ x, y: top + 14 - 8 * (index % 2), scale: 2.1 }, cloud('#8DBBFF', '#4470E0')),
    ),
  ];
  // Serves as clip and as border. It is inset by 3, half the stroke of 6, so the border ends
  // exactly at the picture's edge; painted after the clipped scene, it covers the cut.
  const frame = (paint: string) => plate(0, 0, width - 6, height - 6, 30, paint);
  return picture(
    width,
    height,
    `<clipPath id="frame">${frame('')}</clipPath><g clip-path="url(#frame)">${scene.join('')}</g>${frame('fill="none" stroke="#E8AE6C" stroke-width="6"')}`,
  );
}

export const bigBolt = () =>
  picture(
    200,
    280,
    at({ scale: 2.5 }, `<g filter="${soft(3)}" opacity=".8">${rounded(BOLT, '#FFF3A8', 11)}</g>`, bolt()),
  );

/** The bolt gathers itself and strikes, then rests until `seconds` are over. */
export function strike(seconds: number, depth: number): Motion {
  // `seconds` has to be more than 0.75, or the keys are out of order. With a depth of 12 the bolt
  // moves to 3, 12 and then snaps to -3, -12 within a tenth of a second. Both tracks end where
  // they began, so a loop has no jump.
  return {
    scale: [
      [0, 1],
      [0.25, [1.06, 0.86]],
      [0.35, [0.98, 1.14], 'in'],
      [0.75, 1, 'overshoot'],
      [seconds, 1],
    ],
    move: [
      [0, [0, 0]],
      [0.25, [depth / 4, depth]],
      [0.35, [-depth / 4, -depth], 'in'],
      [0.75, [0, 0], 'overshoot'],
    ],
  };
}

const LOOP_SECONDS = 3.2;

/** A bolt that strikes now and then between floating stars, before `sky` if there is one. */
export function stormSkeleton(
  [width, height]: Pair,
  sky: string | undefined,
  stars: readonly (readonly [x: number, y: number, scale: number])[],
  animation = 'animation',
) {
  // They start at 0.35, when the bolt is stretched furthest, and are over by 1.05.
  const sparks = fly(
    around(7, 140, (to) => ({
      picture: 'spark_png',
      to,
      start: 0.35,
      seconds: 0.7,
      turn: 90,
      colour: 'fff3a8',
    })),
  );
  // Ends on its first value, so that the loop closes smoothly.
  const swing = <T>(from: T, to: T): Key<T>[] => [
    [0, from],
    [LOOP_SECONDS / 2, to],
    [LOOP_SECONDS, from],
  ];
  // Bones, slots and motions have to agree on the names star0, star1 and so on, which is why they
  // are made here alone. `side` is -1 for even and 1 for odd stars, so neighbours sway against
  // each other.
  const ofStars = <T>(make: (star: (typeof stars)[number], name: string, side: number) => T) =>
    Object.fromEntries(
      stars.map((star, index) => [`star${index}`, make(star, `star${index}`, index % 2 ? 1 : -1)]),
    );
  // Faint at rest and brightest at 0.37, just after the strike.
  const flash: Motion = {
    alpha: [
      [0, 0.15],
      [0.3, 0.15],
      [0.37, 0.9],
      [1.1, 0.15],
    ],
  };
  // The bone "sky" stays even without a sky picture, because the flash hangs on it. The flash has
  // no bone of its own, so its motion goes by the name of its slot.
  return skeleton<string, string, string>({
    width,
    height,
    bones: {
      sky: {},
      bolt: {},
      ...ofStars(([x, y, scale]) => ({ at: [x, y] as const, scale })),
      ...sparks.bones,
    },
    slots: {
      ...(sky && { sky: { bone: 'sky', picture: sky } }),
      flash: { bone: 'sky', picture: 'shine_png', scale: 2.4 },
      ...ofStars((_, bone) => ({ bone, picture: 'star_png' })),
      ...sparks.slots,
      bolt: { bone: 'bolt', picture: 'bolt_png' },
    },
    animations: {
      [animation]: {
        bolt: strike(LOOP_SECONDS, 12),
        flash,
        ...ofStars((_, __, side) => ({
          move: swing<Pair>([0, 6 * side], [0, -6 * side]),
          turn: swing(12 * side, -4 * side),
        })),
        ...sparks.motions,
      },
    },
  });
}
