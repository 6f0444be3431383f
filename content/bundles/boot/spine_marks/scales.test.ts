/*
 * Checks the scale measuring on tiny skeletons with one bone, one picture and one animation.
 * `createSkeleton` builds them from a motion and a setup scale, and `measure` runs the real
 * analysis and cuts its result down to what the cases compare. The grading, the sampling times and
 * the cache are tested apart from the table of motions.
 */
import { expect, test } from 'vitest';
import { type AtlasRegion, Skeleton } from '#engine';
import { type Motion, skeleton } from '../../../../tools/packer/skeleton';
import { getAnimationScales, getScaleSeverity, sampleAnimation } from './scales';

const size = { width: 100, height: 50, originalWidth: 100, originalHeight: 50 };
const region = { ...size, x: 0, y: 0, offsetX: 0, offsetY: 0, page: size } as unknown as AtlasRegion;

function createSkeleton(motion: Motion, scale: number | [number, number] = 1): Skeleton {
  const file = skeleton({
    width: 100,
    height: 100,
    bones: { wing: { scale } },
    slots: { wing: { bone: 'wing', picture: 'wing_png' } },
    animations: { fly: { wing: motion } },
  });
  // Whatever picture is asked for, the same 100 by 50 region comes back, so no atlas is needed.
  return new Skeleton(file, { findRegion: () => region });
}

function measure(node: Skeleton) {
  const group = getAnimationScales(node, node.data.animations[0], node.data.defaultSkin).get('wing_png');
  // Undefined means nothing was found wrong. `toEqual` ignores keys that are undefined, so a case
  // without a range need not name it.
  return group && { severity: group.severity, pairs: [...group.pairs.keys()], range: group.range };
}

// The rows sit on the limits: 0.9 and 1.25 still count as grade 1, 0.75 already as grade 3, and a
// mirrored side is graded by its absolute value.
test.each([
  [1, 1, 0],
  [0.95, 1, 1],
  [0.9, -1.25, 1],
  [0.85, 1, 2],
  [1.3, 1, 2],
  [0.75, 1, 3],
])('%d by %d is of grade %d', (x, y, grade) => {
  expect(getScaleSeverity(x, y)).toBe(grade);
});

test('a second is sampled sixty times, at its start, and just before its end', () => {
  const times: number[] = [];
  sampleAnimation(
    createSkeleton({
      turn: [
        [0, 0],
        [1, 90],
      ],
    }).data.animations[0]!,
    (time) => times.push(time),
  );
  // The start, 59 steps inside the second, the moment just before the last key and that key itself
  // make 62.
  expect([times.length, ...times.slice(-3)]).toEqual([62, 59 / 60, 0.9999, 1]);
});

/**
 * Growth from 0.5 to 1 passes the band of 0.9 to 1.1, which drops the picture; growth from 0.5 to
 * 0.8 never gets there, so its range is kept and 0.5 makes it grade 3. The fixed 1.5 is above
 * 1.25, hence grade 2.
 */
const cases: [name: string, motion: Motion, scale: number | [number, number], found: object | undefined][] = [
  [
    'a picture that only turns is sound',
    {
      turn: [
        [0, 0],
        [1, 90],
      ],
    },
    1,
    undefined,
  ],
  [
    'a stretched one that turns keeps one pair',
    {
      turn: [
        [0, 0],
        [1, 90],
      ],
    },
    [1.5, 1],
    { severity: 2, pairs: ['1.500 1.000'] },
  ],
  [
    'one that grows to its own size is left out',
    {
      scale: [
        [0, 0.5],
        [1, 1],
      ],
    },
    1,
    undefined,
  ],
  [
    'one that never reaches it has a range',
    {
      scale: [
        [0, 0.5],
        [1, 0.8],
      ],
    },
    1,
    { severity: 3, pairs: [], range: { min: { x: 0.5, y: 0.5 }, max: { x: 0.8, y: 0.8 } } },
  ],
  [
    'one that is never seen is left out',
    {
      alpha: [
        [0, 0],
        [1, 0],
      ],
    },
    0.5,
    undefined,
  ],
];

test.each(cases)('%s', (_name, motion, scale, found) => {
  expect(measure(createSkeleton(motion, scale))).toEqual(found);
});

test('what was measured at one scale of the node is not taken for another', () => {
  const node = createSkeleton({ turn: [[0, 0]] });
  expect(measure(node)).toBeUndefined();
  // The animation stays the same, so only the node's transform in the cache key keeps the empty
  // result of the first call from being returned again.
  node.setScale(0.8);
  expect(measure(node)?.pairs).toEqual(['0.800 0.800']);
});
