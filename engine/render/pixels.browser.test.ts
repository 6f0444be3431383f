/*
 * Draws scenes in a real browser page and compares single pixels with the colours expected there,
 * once through WebGL and once through the 2D canvas. The same scenes then serve to check that a
 * restored context gives the same picture and that textures share draw calls as far as the texture
 * limit lets them. The tests steer the page through `pixels`, whose calls run inside `evaluate`,
 * so values from this side have to be passed as arguments.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import type { pixels as Pixels } from './pixels.page';

/**
 * Known to the type checker only: the type import leaves nothing at run time, and the name is
 * looked up in the page when a callback runs there.
 */
declare const pixels: typeof Pixels;

const BLACK = [0, 0, 0];
const RED = [255, 0, 0];
const GREEN = [0, 255, 0];
const BLUE = [0, 0, 255];
const YELLOW = [255, 255, 0];
const WHITE = [255, 255, 255];

type Probe = [x: number, y: number, color: number[]];

/** What is to be seen in each scene, at points from the lower left corner. */
const cases: Record<string, Probe[]> = {
  atlases: [
    [20, 100, RED],
    [60, 100, GREEN],
    [100, 100, BLUE],
    [140, 100, YELLOW],
    [180, 100, WHITE],
    [40, 100, BLACK],
  ],
  corners: [
    // As drawn: red and green above blue and yellow.
    [25, 155, RED],
    [35, 155, GREEN],
    [25, 145, BLUE],
    // Flipped across, then down.
    [75, 155, GREEN],
    [125, 155, BLUE],
    // A quarter turn clockwise brings blue to the upper left.
    [25, 55, BLUE],
    [35, 55, RED],
    [35, 45, GREEN],
    [65, 55, RED],
    [135, 45, YELLOW],
    // Half of the colour over black.
    [170, 50, [0, 64, 128]],
  ],
  nineSlice: [
    [42, 178, RED],
    [48, 172, RED],
    [100, 172, GREEN],
    [152, 178, BLUE],
    [45, 100, YELLOW],
    [100, 100, WHITE],
    [45, 25, BLUE],
    [158, 22, RED],
    [38, 100, BLACK],
  ],
  // Where the cells meet: nothing of the background may come through.
  halfPixels: [
    [60, 100, WHITE],
    [140, 100, WHITE],
    [100, 60, WHITE],
    [100, 140, WHITE],
  ],
  clips: [
    [25, 25, RED],
    [18, 25, BLACK],
    [75, 75, GREEN],
    [118, 118, GREEN],
    [125, 118, BLACK],
    [115, 30, BLUE],
    [119, 30, BLUE],
    [121, 30, BLACK],
    [180, 180, YELLOW],
  ],
  gray: [
    [50, 100, RED],
    [100, 100, [76, 76, 76]],
    [150, 100, RED],
  ],
  lifted: [
    [30, 120, RED],
    [50, 100, BLUE],
    [150, 100, WHITE],
    [155, 115, YELLOW],
  ],
  shapes: [
    [50, 50, RED],
    [17, 17, YELLOW],
    [83, 50, YELLOW],
    [140, 120, BLUE],
    [140, 105, BLACK],
  ],
  picture: [
    [50, 160, RED],
    [50, 140, GREEN],
    [50, 50, BLACK],
  ],
};

/**
 * Blending and grey conversion may round differently, so each part may be off by 2: an expected
 * 128 accepts 126 to 130. The found colour must have exactly as many parts as the expected one,
 * since a fourth would be compared with undefined, give NaN and never match.
 */
const near = (one: number[], other: number[]) => one.every((part, i) => Math.abs(part - other[i]!) <= 2);

async function expectPicture({ page }: ModulePage, name: string): Promise<void> {
  const probes = cases[name]!;
  const found = await page.evaluate(
    (points) => pixels.read(points),
    probes.map(([x, y]) => [x, y] as [number, number]),
  );
  // Collects all the misses of a scene before the assertion, so that one failure lists every wrong
  // point with both colours.
  const wrong = probes.flatMap(([x, y, color], i) =>
    near(found[i]!, color) ? [] : [`${x}, ${y}: ${found[i]} in place of ${color}`],
  );
  expect(wrong, name).toEqual([]);
}

afterAll(closeBrowser);

describe.each(['webgl', 'canvas'] as const)('%s draws', (mode) => {
  let opened: ModulePage;
  beforeAll(async () => {
    opened = await openModule('engine/render/pixels.page.ts', { width: 200, height: 200 });
    await opened.page.evaluate((renderMode) => pixels.start(renderMode), mode);
  });
  afterAll(() => opened.close());

  test.each(Object.keys(cases))('%s', async (name) => {
    // `createRenderer` falls back to the 2D canvas when no WebGL context opens. Without this check
    // the webgl run could pass while drawing with the canvas.
    expect(await opened.page.evaluate(() => pixels.isWebGL())).toBe(mode === 'webgl');
    await opened.page.evaluate((scene) => pixels.show(scene), name);
    await expectPicture(opened, name);
    expect(opened.errors).toEqual([]);
  });

  test('all others when one node fails, which is reported once', async () => {
    expect(await opened.page.evaluate(() => pixels.countFaults('faults'))).toBe(2);
    // The two points in the middle stay black, and the last one shows that drawing went on after
    // the failures. The colours must match exactly here, without the tolerance of `near`.
    const points: [number, number][] = [20, 60, 100, 140].map((x) => [x, 100]);
    expect(await opened.page.evaluate((at) => pixels.read(at), points)).toEqual([RED, BLACK, BLACK, GREEN]);
  });
});

test('a lost graphics context comes back with the same picture', async () => {
  const opened = await openModule('engine/render/pixels.page.ts', { width: 200, height: 200 });
  const { page } = opened;
  await page.evaluate(() => pixels.start('webgl'));
  const show = (name: string) =>
    page.evaluate((scene) => {
      pixels.show(scene);
      return pixels.readAll();
    }, name);
  // A scene that draws nothing would look the same before and after the loss, so each must first
  // differ from this one.
  const blank = await show('empty');
  for (const name of ['atlases', 'nineSlice', 'clips', 'gray', 'label', 'skeleton']) {
    const before = await show(name);
    expect(before, name).not.toBe(blank);
    await page.evaluate(() => pixels.lose());
    // Frames go on while there is nothing to draw on.
    await page.evaluate(() => new Promise((next) => requestAnimationFrame(next)));
    await page.evaluate(() => pixels.restore());
    // The scene is not shown again: the picture has to come from the renderer, which raises the
    // generation on restore so that textures, buffers and programs are made anew.
    const after = await page.evaluate(() => pixels.readAll());
    // Comparing with === works because `readAll` gives a primitive value; an array would be a new
    // object after each `evaluate` and never be equal.
    expect(after === before, name).toBe(true);
  }
  expect(opened.errors).toEqual([]);
  await opened.close();
});

// The columns are title, texture limit, scene and expected draw calls. With a limit of 4, five
// atlases split into 4 + 1, hence 2 calls; with 1 they need 5. In the grey scene the program
// changes there and back, which makes 3 calls however many textures fit.
test.each([
  ['all five atlases fit', 8, 'atlases', 1],
  ['the fifth atlas opens a second batch', 4, 'atlases', 2],
  ['without more units each atlas is drawn alone', 1, 'atlases', 5],
  ['another program breaks the batch twice', 8, 'gray', 3],
])('batches: %s', async (_name, textureCount, scene, drawCalls) => {
  const opened = await openModule('engine/render/pixels.page.ts', { width: 200, height: 200 });
  await opened.page.evaluate((count) => pixels.start('webgl', count), textureCount);
  await opened.page.evaluate((name) => pixels.show(name), scene);
  // The count alone would also pass if a sprite read the wrong texture of its batch, so the
  // colours are checked too.
  await expectPicture(opened, scene);
  expect(await opened.page.evaluate(() => pixels.drawCalls())).toBe(drawCalls);
  await opened.close();
});
