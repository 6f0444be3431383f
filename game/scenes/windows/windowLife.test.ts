import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { closeBrowser, type ModulePage } from '../../../tests/browser';
import { expectFreeScreen } from '../fixtures/freeScreen';
import { openScreen } from '../fixtures/openScreen';
import type {} from '../fixtures/screenPage';

let opened: ModulePage;

beforeAll(async () => {
  opened = await openScreen();
  await opened.page.evaluate(() => screenPage.hurry());
}, 90_000);
beforeEach(() => opened.page.evaluate(() => void screenPage.log.splice(0)));
afterEach(() => expectFreeScreen(opened.page));
afterAll(closeBrowser);

/** Until the page has noted it so often. */
const waitFor = (entry: string, times = 1) =>
  opened.page.waitForFunction(
    ([wanted, count]) => screenPage.log.filter((line) => line === wanted).length >= (count as number),
    [entry, times],
    { timeout: 20_000 },
  );

const readLog = (only: RegExp) =>
  opened.page.evaluate((text) => screenPage.log.filter((line) => new RegExp(text).test(line)), only.source);

test('a focus that ends closes its window, and the one below is there again', async () => {
  const { page } = opened;
  await page.evaluate(() => screenPage.openByName('FramedWindow', 'below'));
  await waitFor('window_shown FramedWindow');
  await page.evaluate(() => screenPage.openByName('RoundButtonWindow', 'above', true));
  await waitFor('window_shown Chest');
  await page.evaluate(() => screenPage.vandrel.focusManager.freeFocus('above'));
  await waitFor('window_shown FramedWindow', 2);
  const window = await page.evaluate(() => {
    const { focusManager } = screenPage.vandrel;
    const current = focusManager.currentWindow()!;
    return [current.name, current.visible, focusManager.checkEventNode(current)];
  });
  expect(window).toEqual(['FramedWindow', true, true]);
  await page.evaluate(() => screenPage.vandrel.focusManager.closeAllWindows());
});

test('another flow takes the screen: all windows go, none shows again, the scene is bright', async () => {
  const { page } = opened;
  await page.evaluate(() => screenPage.openByName('FramedWindow', 'first'));
  await waitFor('window_shown FramedWindow');
  await page.evaluate(() => screenPage.openByName('RoundButtonWindow', 'second', true));
  await waitFor('window_shown Chest');
  const isBright = await page.evaluate(async () => {
    const { focusManager, ShadowLayer, Scenes } = screenPage.vandrel;
    focusManager.distract({ focus: 'taker', action: (next) => void setTimeout(next, 300) });
    await new Promise<void>((done) => focusManager.whenFreeFocus(done));
    const shadow = Scenes.GetRunningScene()!.children.find((node) => node instanceof ShadowLayer);
    return !(shadow as InstanceType<typeof ShadowLayer>).show;
  });
  expect(isBright).toBe(true);
  expect(await readLog(/^window|Windows/)).toEqual([
    'window_shown FramedWindow',
    'window_shown Chest',
    'window_closed Chest',
    'window_closed FramedWindow',
    'closeWindows',
  ]);
});

test('closed before it is loaded, a window never shows and holds nothing', async () => {
  const { page } = opened;
  const held = await page.evaluate(async () => {
    const { openByName, vandrel, countReferences } = screenPage;
    openByName('AlertWindow', 'hasty');
    vandrel.focusManager.closeAllWindows();
    await new Promise<void>((closed) => vandrel.eventBus.once('closeWindows', closed));
    return countReferences().alert_window;
  });
  expect(held).toBeUndefined();
  expect(await readLog(/indow/)).toEqual(['openWindow', 'window_closed ', 'closeWindows']);
});

test('a window that cannot load asks to try again, and then opens', async () => {
  const { page } = opened;
  await page.route('**/res/packed/alert_window/**', (route) => route.abort());
  await page.evaluate(() => screenPage.openByName('AlertWindow', 'offline'));
  await waitFor('window_shown RestartWindow');
  await page.unroute('**/res/packed/alert_window/**');
  expect(await page.evaluate(() => screenPage.vandrel.focusManager.focus)).toBe('LoadWindowFailureRestart');
  await page.evaluate(() => {
    const { ComponentUtils, focusManager, UI } = screenPage.vandrel;
    const findButton = (
      node: Parameters<typeof ComponentUtils.findChildByName>[0],
    ): InstanceType<typeof UI.Button> | undefined =>
      node instanceof UI.Button ? node : node.children.map(findButton).find(Boolean);
    findButton(focusManager.currentWindow()!)!.action();
  });
  await waitFor('window_shown AlertWindow');
  await page.evaluate(() => screenPage.vandrel.focusManager.closeAllWindows());
}, 40_000);

test('one arrow at a time points from where there is room, and hides under windows', async () => {
  const { page } = opened;
  const places = await page.evaluate(() => {
    const { vandrel, Node } = screenPage;
    const scene = vandrel.Scenes.GetRunningScene()!;
    const { width, height } = scene;
    const spots = [
      [width / 2, height / 2],
      [width / 2, height - 60],
      [60, height / 2],
      [width - 60, height / 2],
    ] as const;
    return spots.map(([x, y]) => {
      const target = new Node();
      target.setContentSize(80, 80);
      target.setPosition(x - 40, y - 40);
      scene.addChild(target);
      const arrow = vandrel.PointerView.create({ target, targetOffset: 5 });
      const arrows = scene.children.filter((node) => node instanceof vandrel.PointerView).length;
      const place = [arrow.direction, Math.round(arrow.x - x), Math.round(arrow.y - y), arrows];
      target.removeFromParent();
      return place;
    });
  });
  // Half of the target, half of the arrow, and the distance.
  expect(places).toEqual([
    ['down', 0, 120, 1],
    ['up', 0, -120, 1],
    ['left', 120, 0, 1],
    ['right', -120, 0, 1],
  ]);
  const isVisible = () => page.evaluate(() => screenPage.vandrel.PointerView.currentPointer?.visible);
  await page.evaluate(() => screenPage.openByName('RoundButtonWindow'));
  expect(await isVisible()).toBe(false);
  await waitFor('window_shown Chest');
  await page.evaluate(() => screenPage.vandrel.focusManager.closeAllWindows());
  await waitFor('closeWindows');
  expect(await isVisible()).toBe(true);
  await page.evaluate(() =>
    screenPage.vandrel.PointerView.remove(screenPage.vandrel.PointerView.currentPointer!),
  );
  expect(await isVisible()).toBeUndefined();
});
