import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { LAYOUTS, type Player } from '../../../tests/game';
import { openScreens } from '../testing/openScreens';

/** What the player can do to close it. */
const WAYS = {
  button: (player: Player) => player.taps('closeButton'),
  shadow: ({ page }: Player) => page.touchscreen.tap(25, page.viewportSize()!.height - 25),
  'back key': (player: Player) => player.pressesBack(),
};
type Way = keyof typeof WAYS;

const PATIENCE = { timeout: 30_000 };

/** Opens it and waits until it rests. Gives the name that the window calls itself by. */
async function open(page: Page, name: string, focus?: string, stack?: boolean): Promise<string> {
  await page.evaluate(([window, ...options]) => screens.open(window, ...options), [
    name,
    focus,
    stack,
  ] as const);
  return waitForWindow(page, focus ?? 'test');
}

async function waitForWindow(page: Page, focus: string): Promise<string> {
  const isAtRest = (owner: string) => {
    const window = vandrel.focusManager.currentWindow();
    const component = window && vandrel.ComponentMap.get(window, vandrel.WindowComponent);
    // Decorations may move for ever.
    const close = (window as { closeButton?: typeof window } | undefined)?.closeButton;
    const isMoving = [close, close?.parent].some((node) => node?.getNumberOfRunningActions());
    return (
      window?.focus === owner && component?.isWindowLoaded() && window.visible && !isMoving && window.name
    );
  };
  return (await page.waitForFunction(isAtRest, focus, PATIENCE)).jsonValue() as Promise<string>;
}

const listWays = (page: Page): Promise<Way[]> =>
  page.evaluate(() => {
    const { focusManager, pointerManager, ComponentUtils } = vandrel;
    const window = focusManager.currentWindow()!;
    const offers: Record<Way, unknown> = {
      button: ComponentUtils.findChildByName(window, 'closeButton'),
      shadow: pointerManager.listHandlersForTarget(window).length,
      'back key': window.closeByHardwareBackButton,
    };
    return (Object.keys(offers) as Way[]).filter((way) => offers[way]);
  });

/** Opened once for each way to close it, the first time with another window above it for a while. */
async function visit(player: Player, name: string): Promise<Way[]> {
  const { page } = player;
  const shown = await open(page, name);
  await open(page, 'RoundButtonWindow', 'above', true);
  expect(await page.evaluate(() => vandrel.focusManager.listWindows()[0]!.visible)).toBe(false);
  await page.evaluate(() => vandrel.focusManager.currentWindow()!.close!());
  expect(await waitForWindow(page, 'test')).toBe(shown);

  const ways = await listWays(page);
  if (!ways.length) await page.evaluate(() => vandrel.focusManager.closeAllWindows());
  for (const [index, way] of ways.entries()) {
    if (index) await open(page, name);
    await WAYS[way](player);
    await page
      .waitForFunction(() => !vandrel.focusManager.isFocused(), null, PATIENCE)
      .catch(() => {
        throw new Error(`${name} does not close by its ${way}`);
      });
  }
  return ways;
}

const countTraces = (page: Page) =>
  page.evaluate(() => ({ counts: screens.countTraces(), timers: listTimers() }));

type Traces = Awaited<ReturnType<typeof countTraces>>;

/**
 * What is there more or less often than before. Timers that the game starts again and again are no trace, nor is that of
 * the music, which begins whenever its file has come.
 */
async function expectNothingLeft(page: Page, name: string, before: Traces): Promise<void> {
  const find = async () => {
    const now = await countTraces(page);
    const names = Object.keys({ ...before.counts, ...now.counts });
    const changed = names.filter((key) => (now.counts[key] ?? 0) !== (before.counts[key] ?? 0));
    const changes = changed.map((key) => `${key}: ${before.counts[key] ?? 0} -> ${now.counts[key] ?? 0}`);
    const isNew = (timer: string) => !before.timers.includes(timer) && !timer.includes('playMusic');
    return [...changes, ...now.timers.filter(isNew)];
  };
  let left = await find();
  for (let turn = 0; turn < 50 && left.length; turn++) {
    await page.waitForTimeout(100);
    left = await find();
  }
  expect(left, `left behind by ${name}`).toEqual([]);
}

let player: Player;

beforeAll(async () => {
  player = await openScreens();
}, 90_000);
afterAll(() => player?.close());

test.each(Object.entries(LAYOUTS))(
  'every window opens, is covered, closes and leaves nothing behind: %s',
  async (_, size) => {
    const { page } = player;
    await page.setViewportSize(size);
    await page.waitForFunction((width) => vandrel.resolution.frameWidth === width, size.width, PATIENCE);
    const waysOf: Record<string, Way[]> = {};
    for (const name of await page.evaluate(() => screens.listWindows())) {
      const before = await countTraces(page);
      waysOf[name] = await visit(player, name);
      await expectNothingLeft(page, name, before);
    }
    expect(waysOf).toMatchObject({
      AlertWindow: ['button', 'back key'],
      RestartWindow: [],
      FramedWindow: ['button', 'shadow', 'back key'],
      BareWindow: ['button', 'shadow', 'back key'],
      RoundButtonWindow: ['button', 'back key'],
    });
    await player.leaves();
  },
  300_000,
);
