import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import type { ToolkitPage } from '../ui/testing/toolkitPage';
import { chooseResolution, type Resolution } from './resolutions';

declare const toolkit: ToolkitPage;
declare const ready: Promise<void>;
declare const engineLibrary: typeof import('#engine');

let module: ModulePage;

beforeAll(async () => {
  const options = { before: ['engine/page.ts'], width: 390, height: 844, deviceScaleFactor: 2 };
  module = await openModule('game/ui/testing/toolkitPage.ts', options);
  await module.page.evaluate(() => ready);
});

afterAll(async () => {
  await module.close();
  await closeBrowser();
  expect(module.errors).toEqual([]);
});

/** Gives the page area another size and reads the layout once it has followed. */
async function layOut(width: number, height: number, insets = { top: 0, bottom: 0 }) {
  const { page } = module;
  await page.evaluate((given) => Object.assign(toolkit.insets, given), insets);
  await page.setViewportSize({ width, height });
  await page.waitForFunction(
    (size) => {
      const { frameWidth, frameHeight, paddings } = toolkit.vandrel.resolution;
      return frameWidth === size.width && frameHeight === size.height && paddings.platform!.top === size.top;
    },
    { width, height, top: insets.top },
  );
  return page.evaluate(() => {
    const { scene, vandrel } = toolkit;
    const { bgSize, sceneRect, mode } = vandrel.resolution;
    const canvas = vandrel.getCanvas();
    const { left, width: cssWidth } = canvas.getBoundingClientRect();
    return {
      bg: [bgSize!.width, bgSize!.height],
      scene: Object.values(sceneRect!),
      mode,
      // What the hooks of the nodes made of it.
      sceneNode: [scene.x, scene.y, scene.width, scene.height],
      canvas: { left: Math.round(left), width: Math.round(cssWidth), pixels: canvas.width },
    };
  });
}

const FRAMES: [frame: [number, number], bg: number[], scene: number[], mode: number][] = [
  [[360, 640], [756, 1344], [10, 6, 736, 1334], 0],
  [[800, 800], [1344, 1344], [10, 6, 1324, 1334], 1],
  [[1024, 768], [1792, 1344], [40, 6, 1712, 1334], 2],
  [[5000, 1000], [3900, 1344], [24, 6, 3854, 1334], 2],
  [[390, 844], [660, 1426], [10, 6, 638, 1416], 0],
];

test('the first layout fills the screen, since the loading picture does', async () => {
  const first = await module.page.evaluate(() => toolkit.firstLayout);
  expect(first).toEqual({
    bgSize: { width: 660, height: 1426 },
    sceneRect: { x: 0, y: 0, width: 660, height: 1426 },
  });
});

test.each(FRAMES)('a page of %j', async ([width, height], bg, scene, mode) => {
  const layout = await layOut(width, height);
  expect(layout).toMatchObject({ bg, scene, mode, sceneNode: scene });
});

test('a very wide page has its canvas in the middle, with all pixels of the screen', async () => {
  const { canvas } = await layOut(5000, 1000);
  expect(canvas).toEqual({ left: 1049, width: 2904, pixels: 5808 });
});

test('a notch takes nothing from the scene, which stays 1334 high between the safe edges', async () => {
  const layout = await layOut(390, 844, { top: 47, bottom: 34 });
  expect(layout).toMatchObject({ bg: [682, 1476], scene: [12, 60, 660, 1334] });
});

test('what moves comes to its end before the nodes are placed anew, children first', async () => {
  await layOut(390, 844);
  await module.page.evaluate(() => {
    const { Node, MoveTo } = engineLibrary;
    const log: string[] = [];
    const add = (name: string, parent: InstanceType<typeof Node>) => {
      const node = Object.assign(new Node(), {
        onResize: () => log.push(`${name} from ${node.x}`),
        onAfterResize: () => log.push(`${name} after`),
      });
      parent.addChild(node);
      node.runAction(new MoveTo(100, 50, 0));
      return node;
    };
    const outer = add('outer', toolkit.scene);
    add('inner', outer);
    const fixed = Object.assign(add('fixed', outer), { notResizable: true });
    add('in fixed', fixed);
    Object.assign(globalThis, { log });
  });
  await layOut(400, 844);
  const log = await module.page.evaluate(() => (globalThis as unknown as { log: string[] }).log);
  expect(log).toEqual(['inner from 50', 'outer from 50', 'inner after', 'outer after']);
});

test('a frame that is not ready yet changes nothing', async () => {
  const before = await layOut(390, 844);
  const after = await layOut(140, 600);
  expect(after).toEqual(before);
});

test('the resource files that suit the screen: rather too large than too small', () => {
  const sets: Record<string, Resolution> = {
    high: { scale: 1, id: 'high', height: 1334, webp: true },
    low: { scale: 0.5, id: 'low', height: 667, webp: true },
    png: { scale: 1, id: 'png', height: 1334 },
  };
  const choose = (pixels: number, webp = true) => chooseResolution(sets, pixels, 1334, webp);
  expect([choose(673), choose(674), choose(2000), choose(500, false)]).toEqual([
    'low',
    'high',
    'high',
    'png',
  ]);
});
