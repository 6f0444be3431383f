import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { LAYOUTS, Player } from '../../../tests/game';
import { listWindowFiles, openScreens } from './openScreens';

/** What the player can do to close it. */
const WAYS = {
  button: (player: Player) => player.taps('closeButton'),
  async shadow({ page }: Player) {
    // A window may first show what it has, and takes no second tap of two quick ones.
    const takesTaps = () => {
      const corner = () => ({ x: 1, y: 1 });
      const touch = { getStartLocation: corner, getLocation: corner } as never;
      const window = vandrel.focusManager.currentWindow()!;
      return vandrel.pointerManager
        .listHandlersForTarget(window)
        .some(({ options }) => !options.filter || options.filter(touch));
    };
    await page.waitForFunction(takesTaps);
    await page.touchscreen.tap(25, page.viewportSize()!.height - 25);
  },
  'back key': (player: Player) => player.pressesBack(),
};
type Way = keyof typeof WAYS;

/** For what settles within a few frames. */
const SOON = { interval: 30 };

/** Between them they have every way and lack every way, so they show that `listWays` sees what a window offers. */
const KNOWN_WAYS: Record<string, Way[]> = {
  AlertWindow: ['button', 'back key'],
  RestartWindow: [],
  FramedWindow: ['button', 'shadow', 'back key'],
  BareWindow: ['button', 'shadow', 'back key'],
  RoundButtonWindow: ['button', 'back key'],
};

/** Opens it and waits until it rests. Gives the name that the window calls itself by. */
export async function open(page: Page, name: string, focus?: string, stack?: boolean): Promise<string> {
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
  return (await page.waitForFunction(isAtRest, focus)).jsonValue() as Promise<string>;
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

async function cover(page: Page, shown: string): Promise<void> {
  await open(page, 'RoundButtonWindow', 'above', true);
  expect(await page.evaluate(() => vandrel.focusManager.listWindows()[0]!.visible)).toBe(false);
  await page.evaluate(() => vandrel.focusManager.currentWindow()!.close!());
  expect(await waitForWindow(page, 'test')).toBe(shown);
}

const closeAll = (page: Page) => page.evaluate(() => vandrel.focusManager.closeAllWindows());

/** The window is open, and is opened again for each further way. */
async function closeInEveryWay(player: Player, name: string): Promise<void> {
  const { page } = player;
  const ways = await listWays(page);
  if (KNOWN_WAYS[name]) expect(ways).toEqual(KNOWN_WAYS[name]);
  if (!ways.length) await closeAll(page);
  for (const [index, way] of ways.entries()) {
    if (index) await open(page, name);
    await WAYS[way](player);
    await page
      .waitForFunction(() => !vandrel.focusManager.isFocused())
      .catch(() => {
        throw new Error(`${name} does not close by its ${way}`);
      });
  }
}

const countTraces = (page: Page) =>
  page.evaluate(() => ({ counts: screens.countTraces(), timers: listTimers() }));

const UNRELATED_TIMER =
  /playMusic|at SoundLoads\.load|at Howl\d*\._ended|at runPending \(\S*connector\.js|at Interval\.onTick/;

type Traces = Awaited<ReturnType<typeof countTraces>>;

/**
 * What is there more or less often than before. Timers that the game starts again and again are no trace, nor are those of
 * the music and of sounds on their way, nor the store's throttle, which runs once more after the start, nor an interval
 * of the game's services, which rests for a moment between two of its periods.
 */
async function expectNothingLeft(page: Page, name: string, before: Traces): Promise<void> {
  const find = async () => {
    const now = await countTraces(page);
    const names = Object.keys({ ...before.counts, ...now.counts });
    const changed = names.filter((key) => (now.counts[key] ?? 0) !== (before.counts[key] ?? 0));
    const changes = changed.map((key) => `${key}: ${before.counts[key] ?? 0} -> ${now.counts[key] ?? 0}`);
    const isNew = (timer: string) => !before.timers.includes(timer) && !UNRELATED_TIMER.test(timer);
    return [...changes, ...now.timers.filter(isNew)];
  };
  await expect.poll(find, { ...SOON, message: `left behind by ${name}` }).toEqual([]);
}

async function visit(player: Player, name: string, triesWays: boolean): Promise<void> {
  const { page } = player;
  await page.evaluate((window) => screens.prepare(window), name);
  await page.waitForFunction(() => screens.haveBundlesCome());
  const before = await countTraces(page);
  const shown = await open(page, name);
  const listCutOff = () => page.evaluate(() => screens.listCutOff());
  await expect.poll(listCutOff, { ...SOON, message: `beyond the screen in ${name}` }).toEqual([]);
  expect(await page.evaluate(() => screens.listBareAmounts()), `amounts in ${name}`).toEqual([]);
  if (process.env.SHOTS) {
    const { width, height } = page.viewportSize()!;
    await page.screenshot({ path: `${process.env.SHOTS}/${name}-${width}x${height}.png` });
  }
  await cover(page, shown);
  await (triesWays ? closeInEveryWay(player, name) : closeAll(page));
  await expectNothingLeft(page, name, before);
  await player.leaves();
}

/**
 * A test for each `*Window.ts`. How a window closes does not depend on the layout, nor whether its pictures can be read,
 * so only the upright one tries it.
 */
export function testEveryWindow(layout: keyof typeof LAYOUTS): void {
  const { names: ofFiles, elsewhere } = listWindowFiles();
  const names = new Set([...ofFiles, ...Object.keys(KNOWN_WAYS)]);
  const triesWays = layout === 'upright';
  const isBlind = !triesWays && !process.env.SHOTS;
  const findExcuse = ({ page }: Player, name: string) =>
    page.evaluate((window) => screens.findExcuse(window), name);
  let player: Player | undefined;
  let edition: 'app' | 'portal' = 'app';

  /** A window that fails may leave the game in any state, so the next one gets a new game. */
  async function inGame(run: (player: Player) => Promise<void>): Promise<void> {
    player ??= await openScreens({ layout, isBlind }, edition);
    try {
      await run(player);
    } catch (error) {
      const { errors } = player;
      await player.close();
      player = undefined;
      throw errors.length
        ? new Error(`The page reported errors:\n${errors.join('\n')}`, { cause: error })
        : error;
    }
  }

  afterAll(() => player?.close());

  const testWindow = (name: string) =>
    test(`${name} fits, is covered, closes and leaves nothing behind`, async ({ skip }) => {
      let excuse: string | undefined;
      await inGame(async (player) => {
        excuse = await findExcuse(player, name);
        if (!excuse) await visit(player, name, triesWays);
      });
      if (excuse) skip(excuse);
    });

  for (const name of names) if (!elsewhere.includes(name)) testWindow(name);

  test('so do the windows that have no file of their name', { timeout: 300_000 }, () =>
    inGame(async (player) => {
      for (const name of await player.page.evaluate(() => screens.listWindows())) {
        if (!names.has(name) && !(await findExcuse(player, name))) await visit(player, name, triesWays);
      }
    }),
  );

  describe("in the maker's other games and on other platforms", () => {
    beforeAll(async () => {
      await player?.close();
      player = undefined;
      edition = 'portal';
    });
    elsewhere.forEach(testWindow);
  });
}
