/*
 * Draws a skeleton in a browser page, once for each renderer and case, and compares single pixels
 * with the expected colours. A run opens the page module, starts the engine, shows the skeleton at
 * the case's time and rotation, and then reads all probe points in one go. Both renderers have to
 * meet the same table.
 */
import { afterAll, describe, expect, test } from 'vitest';
import { closeBrowser, openModule } from '../../tests/browser';
import type { Color } from '../scene/geometry';
import type { skeletons as Skeletons } from './Skeleton.page';

/**
 * Only the type is imported; the value is a global of the page, where the callbacks given to
 * evaluate run.
 */
declare const skeletons: typeof Skeletons;

const BLACK = [0, 0, 0];
const RED = [255, 0, 0];
const GREEN = [0, 255, 0];
const BLUE = [0, 0, 255];
type Probe = [x: number, y: number, color: number[]];

/**
 * Probes count y upwards. The flag first spans x from 130 to 170, so 165 is blue and 175 black. At
 * the end it stands upright and reaches y 190, which makes (105, 185) blue.
 */
const cases: [name: string, time: number, rotation: number, probes: Probe[], tint?: Color][] = [
  [
    'at the start: the sleeve, and the flag at its right',
    0,
    0,
    [
      [95, 105, RED],
      [112, 100, BLACK],
      [135, 105, GREEN],
      [165, 95, BLUE],
      [175, 100, BLACK],
    ],
  ],
  [
    'at the end: turned up, the flag longer, the sleeve half seen',
    1,
    0,
    [
      [100, 100, [128, 0, 0]],
      [100, 135, GREEN],
      [105, 185, BLUE],
      [150, 100, BLACK],
    ],
  ],
  [
    'with its node turned a quarter, pictures and meshes alike',
    0,
    90,
    [
      [95, 105, RED],
      [100, 65, GREEN],
      [100, 35, BLUE],
      [150, 100, BLACK],
    ],
  ],
  [
    'in the colour of its node',
    0,
    0,
    [
      [95, 105, [128, 0, 0]],
      [135, 105, [0, 64, 0]],
      [165, 95, BLUE],
      [175, 100, BLACK],
    ],
    { r: 128, g: 64, b: 255 },
  ],
];

afterAll(closeBrowser);

describe.each(['webgl', 'canvas'] as const)('%s draws a skeleton of two bones', (mode) => {
  test.each(cases)('%s', async (_name, time, rotation, probes, tint) => {
    const { page, errors, close } = await openModule('engine/skeleton/Skeleton.page.ts', {
      width: 200,
      height: 200,
    });
    await page.evaluate((renderMode) => skeletons.start(renderMode), mode);
    await page.evaluate(([at, turn, color]) => skeletons.show(at, turn, color), [
      time,
      rotation,
      tint,
    ] as const);
    const points = probes.map(([x, y]): [number, number] => [x, y]);
    const found = await page.evaluate((asked) => skeletons.read(asked), points);
    // Each channel may be off by 2, which leaves room for rounding in the blending.
    const near = found.map((color, i) => color.map((part, c) => Math.abs(part - probes[i]![2][c]!) <= 2));
    expect(near.flat(), JSON.stringify(found)).not.toContain(false);
    expect(errors).toEqual([]);
    await close();
  });
});
