import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { closeBrowser } from '../../../tests/browser';
import { expectFreeScreen } from '../fixtures/freeScreen';
import { LAYOUTS, openScreen } from '../fixtures/openScreen';
import type {} from '../fixtures/screenPage';

afterAll(closeBrowser);

/** What the player can do to close it, and where the finger goes. */
interface Way {
  way: 'button' | 'shadow' | 'back key';
  x?: number;
  y?: number;
}

/** Once it is there and rests. */
async function waitForWindow(page: Page, name: string): Promise<void> {
  await page.waitForFunction(
    (expected) => {
      const { vandrel } = screenPage;
      const window = vandrel.focusManager.currentWindow();
      const component = window && vandrel.ComponentMap.get(window, vandrel.WindowComponent);
      const isMoving = (node: Exclude<typeof window, undefined>): boolean =>
        node.getNumberOfRunningActions() > 0 || node.children.some(isMoving);
      return (
        component?.isWindowLoaded() && window!.visible && window!.name === expected && !isMoving(window!)
      );
    },
    name,
    { timeout: 30_000 },
  );
}

const listWays = (page: Page): Promise<Way[]> =>
  page.evaluate(() => {
    const { vandrel } = screenPage;
    const window = vandrel.focusManager.currentWindow()!;
    const { CloseButton, CloseRoundButton, ComponentUtils, resolution } = vandrel;
    const ways: Way[] = [];
    const button = ComponentUtils.findChildByName(window, 'closeButton');
    const found = button ?? (window as { closeButton?: typeof button }).closeButton;
    if (found instanceof CloseButton || found instanceof CloseRoundButton) {
      const { x, y, width, height } = found.getGlobalBoundingBox();
      const scale = resolution.scale / resolution.devicePixelRatio;
      ways.push({ way: 'button', x: (x + width / 2) * scale, y: innerHeight - (y + height / 2) * scale });
    }
    if (vandrel.pointerManager.listHandlersForTarget(window).length) {
      ways.push({ way: 'shadow', x: 25, y: innerHeight - 25 });
    }
    if (window.closeByHardwareBackButton) ways.push({ way: 'back key' });
    return ways;
  });

async function close(page: Page, { way, x, y }: Way): Promise<void> {
  if (way === 'back key') await page.evaluate(() => screenPage.vandrel.ReturnAction());
  else await page.touchscreen.tap(x!, y!);
}

const isFree = (page: Page) =>
  page.waitForFunction(() => !screenPage.vandrel.focusManager.isFocused(), undefined, { timeout: 10_000 });

/** Opened once for each way to close it, the first time with another window above it for a while. */
async function visit(page: Page, name: string): Promise<string[]> {
  const open = async () => {
    await page.evaluate((window) => screenPage.openByName(window), name);
    await page.waitForFunction(() => screenPage.vandrel.focusManager.currentWindow()?.name);
    const shown = await page.evaluate(() => screenPage.vandrel.focusManager.currentWindow()!.name);
    await waitForWindow(page, shown);
    return shown;
  };
  const shown = await open();
  await page.evaluate(() => screenPage.openByName('RoundButtonWindow', 'above', true));
  await waitForWindow(page, 'Chest');
  expect(await page.evaluate(() => screenPage.vandrel.focusManager.listWindows()[0]!.visible)).toBe(false);
  await page.evaluate(() => screenPage.vandrel.focusManager.currentWindow()!.close!());
  await waitForWindow(page, shown);

  const ways = await listWays(page);
  if (!ways.length) await page.evaluate(() => screenPage.vandrel.focusManager.closeAllWindows());
  for (const [index, way] of ways.entries()) {
    if (index) await open();
    await close(page, way);
    await isFree(page).catch(() => {
      throw new Error(`${name} does not close by its ${way.way}`);
    });
  }
  return ways.map(({ way }) => way);
}

/** What is there now and was not before, or is there more often. */
async function expectNothingLeft(page: Page, name: string, before: Traces): Promise<void> {
  const find = async () => {
    const now = await readTraces(page);
    const names = Object.keys({ ...before.counts, ...now.counts });
    const changed = names.filter((key) => (now.counts[key] ?? 0) !== (before.counts[key] ?? 0));
    const timers = now.timers.filter(([id]) => id > before.lastTimer).map(([, what]) => what);
    return [
      ...changed.map((key) => `${key}: ${before.counts[key] ?? 0} -> ${now.counts[key] ?? 0}`),
      ...timers,
    ];
  };
  let left = await find();
  for (let turn = 0; turn < 40 && left.length; turn++) {
    await page.waitForTimeout(100);
    left = await find();
  }
  expect(left, `left behind by ${name}`).toEqual([]);
}

type Traces = Awaited<ReturnType<typeof readTraces>>;

const readTraces = (page: Page) =>
  page.evaluate(() => {
    const timers = screenPage.listTimers();
    return { counts: screenPage.listTraces(), timers, lastTimer: Math.max(0, ...timers.map(([id]) => id)) };
  });

test.concurrent.each(Object.entries(LAYOUTS))(
  'every window opens, is covered, closes and leaves nothing behind: %s',
  async (_, size) => {
    const { page, errors, close: leave } = await openScreen(size);
    await page.evaluate(() => screenPage.hurry());
    const waysOf: Record<string, string[]> = {};
    for (const name of await page.evaluate(() => screenPage.listWindows())) {
      const before = await readTraces(page);
      waysOf[name] = await visit(page, name);
      await expectNothingLeft(page, name, before);
    }
    expect(waysOf).toMatchObject({
      AlertWindow: ['button', 'back key'],
      RestartWindow: [],
      FramedWindow: ['button', 'shadow', 'back key'],
      BareWindow: ['shadow', 'back key'],
      RoundButtonWindow: ['button', 'back key'],
    });
    await expectFreeScreen(page);
    expect(errors).toEqual([]);
    await leave();
  },
  240_000,
);
