import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import type { Player } from '../../tests/game';
import { openScreens } from './testing/openScreens';

let player: Player;

beforeAll(async () => {
  player = await openScreens({ expectedErrors: /alert_window|LOADER|Failed to load|broken window/ });
});
beforeEach(() => player.page.evaluate(() => void screens.log.splice(0)));
afterEach(() => player.leaves());
afterAll(() => player?.close());

const open = (name: string, focus: string, stack = false) =>
  player.page.evaluate(([window, ...options]) => screens.open(window, ...options), [
    name,
    focus,
    stack,
  ] as const);

/** Until the page has noted it so often. */
const waitFor = (entry: string, times = 1) =>
  player.page.waitForFunction(
    ([wanted, count]) => screens.log.filter((line) => line === wanted).length >= count,
    [entry, times] as const,
  );

const readLog = () => player.page.evaluate(() => screens.log);
const closeAll = () => player.page.evaluate(() => vandrel.focusManager.closeAllWindows());

test('map, level and back: each switch runs its course, and each bundle is held once', async () => {
  const travel = async (goal: 'game' | 'main') => {
    await player.page.evaluate((to) => {
      const { focusManager, meta, Level } = vandrel;
      const go = {
        game: (next: () => void) => Level.WantsToPlay(next, { interstitial: false }),
        main: (next: () => void) => meta.gotoMainLocation(next),
      };
      focusManager.display({ focus: 'travel', action: go[to] });
    }, goal);
    await player.isFree();
    await player.page.waitForFunction(() => screens.haveBundlesCome());
    return player.page.evaluate(() => ({
      scene: vandrel.environment.scene,
      focuses: vandrel.focusManager.focusHistory.slice(-4).join(' '),
      held: screens.countReferences(),
    }));
  };
  const focuses = '+travel -travel +Scene.intro -Scene.intro';
  expect(await travel('game')).toMatchObject({ scene: 'game', focuses });
  const map = await travel('main');
  expect(map).toMatchObject({ scene: 'main', focuses });
  // Start-up holds these two for good.
  const { main, ui, ...held } = map.held;
  expect(new Set(Object.values(held))).toEqual(new Set([1]));
  // What is kept for the way back does not grow with each way.
  expect((await travel('game')).held).toEqual(map.held);
  expect((await travel('main')).held).toEqual(map.held);
});

test('a scene goes: its open window gives its bundles back unclosed, a retained node keeps its place', async () => {
  await open('AlertWindow', 'alert');
  await waitFor('window_shown AlertWindow');
  const result = await player.page.evaluate(async () => {
    const { focusManager, meta, SceneComponent, Scenes } = vandrel;
    const traveller = new engineLibrary.Node();
    Scenes.GetRunningScene()!.addChild(traveller);
    traveller.setPosition(120, 340);
    SceneComponent.retainBetweenScenes(traveller);
    const look = () => ({
      held: screens.countReferences().alert_window,
      place: traveller.convertToWorldSpace(),
    });
    const old = Scenes.GetRunningScene();
    const before = look();
    await new Promise<void>((done) => {
      focusManager.display({ focus: 'away', stack: true, action: (next) => meta.gotoMainLocation(next) });
      const back = focusManager.on('changeFocus', () => {
        if (focusManager.focus !== 'alert') return;
        back.clear();
        done();
      });
    });
    const after = look();
    const windows = focusManager.listWindows().length;
    const isTaken = traveller.parent === Scenes.GetRunningScene() && traveller.parent !== old;
    focusManager.freeFocus('alert');
    traveller.removeFromParent();
    return { before, after, windows, isTaken, retained: SceneComponent.RETAINED_NODES.size };
  });
  const { place } = result.before;
  const after = { held: undefined, place };
  expect(result).toEqual({ before: { held: 1, place }, after, windows: 0, isTaken: true, retained: 0 });
  expect(await readLog()).not.toContain('window_closed AlertWindow');
});

test('a focus that ends closes its window, and the one below is there again', async () => {
  await open('FramedWindow', 'below');
  await waitFor('window_shown FramedWindow');
  await open('RoundButtonWindow', 'above', true);
  await waitFor('window_shown RoundButtonWindow');
  await player.page.evaluate(() => vandrel.focusManager.freeFocus('above'));
  await waitFor('window_shown FramedWindow', 2);
  const below = await player.page.evaluate(() => {
    const window = vandrel.focusManager.currentWindow()!;
    return [window.name, window.visible, vandrel.focusManager.checkEventNode(window)];
  });
  expect(below).toEqual(['FramedWindow', true, true]);
  await closeAll();
});

test('another flow takes the screen: all windows go, none shows again, the scene is bright', async () => {
  await open('FramedWindow', 'first');
  await waitFor('window_shown FramedWindow');
  await open('RoundButtonWindow', 'second', true);
  await waitFor('window_shown RoundButtonWindow');
  const isDark = await player.page.evaluate(async () => {
    const { focusManager, ShadowLayer, Scenes } = vandrel;
    focusManager.distract({ focus: 'taker', action: (next) => void setTimeout(next, 300) });
    await new Promise<void>((done) => focusManager.whenFreeFocus(done));
    return Scenes.GetRunningScene()!.children.some((node) => node instanceof ShadowLayer && node.show);
  });
  expect(isDark).toBe(false);
  expect((await readLog()).filter((line) => line.startsWith('window_'))).toEqual([
    'window_shown FramedWindow',
    'window_shown RoundButtonWindow',
    'window_closed RoundButtonWindow',
    'window_closed FramedWindow',
  ]);
});

test('closed before it is loaded, a window never shows and holds nothing', async () => {
  await player.page.evaluate(() => {
    screens.open('AlertWindow', 'hasty');
    vandrel.focusManager.closeAllWindows();
  });
  await waitFor('closeWindows');
  expect(await player.page.evaluate(() => screens.countReferences().alert_window)).toBeUndefined();
  expect(await readLog()).not.toContain('window_shown AlertWindow');
});

test('a window that fails makes way, however far it came', async () => {
  await player.page.evaluate(() => {
    const fail = () => {
      throw new Error('broken window');
    };
    class HalfWindow extends vandrel.VandrelWindow<[]> {
      override onWindowLoaded = fail;
    }
    vandrel.focusManager.showWindow({ focus: 'half' }, () => new HalfWindow());
  });
  await player.isFree();
  await open('FramedWindow', 'whole');
  await waitFor('window_shown FramedWindow');
  await player.page.evaluate(() => {
    const fail = () => {
      throw new Error('broken window');
    };
    const window = vandrel.focusManager.currentWindow()!;
    Object.assign(window, { hideComponents: fail, closeAnimation: fail, onClose: fail });
    window.close!();
  });
  await waitFor('window_closed FramedWindow');
});

test('windows that cannot load share one dialog, which comes again after it was swept away', async () => {
  const { page } = player;
  const files = '**/res/packed/alert_window/**';
  await page.route(files, (route) => route.abort());
  await open('AlertWindow', 'swept');
  await waitFor('window_shown RestartWindow');
  await page.evaluate(() => vandrel.focusManager.distract({ focus: 'refresh', action: (next) => next() }));
  await player.isFree();

  await open('AlertWindow', 'offline');
  await open('AlertWindow', 'stacked', true);
  await waitFor('window_shown RestartWindow', 2);
  await page.unroute(files);
  await player.taps('Try again');
  await waitFor('window_shown AlertWindow');
  await page.evaluate(() => vandrel.focusManager.closeWindow(vandrel.focusManager.currentWindow()!));
  await waitFor('window_shown AlertWindow', 2);
  await closeAll();
  await player.isFree();
});

test("a window that cannot load over the restart dialog has the page's, and the dialog takes input after it", async () => {
  const { page } = player;
  const files = '**/res/packed/alert_window/**';
  await page.route(files, (route) => route.abort());
  await open('AlertWindow', 'below');
  await waitFor('window_shown RestartWindow');
  await open('AlertWindow', 'above', true);
  const retry = await page.waitForSelector('#htmlRestartWindow button');
  await page.unroute(files);
  await retry.tap();
  await waitFor('window_shown AlertWindow');
  await page.evaluate(() => vandrel.focusManager.closeWindow(vandrel.focusManager.currentWindow()!));
  await player.taps('Try again');
  await waitFor('window_shown AlertWindow', 2);
  await closeAll();
  await player.isFree();
});

test("a failed load yields to closing all windows, and has the page's dialog in an important focus", async () => {
  const { page } = player;
  const files = '**/res/packed/alert_window/**';
  await page.route(files, (route) => route.abort());
  await open('AlertWindow', 'closed');
  await waitFor('window_shown RestartWindow');
  await closeAll();
  await player.isFree();

  await page.evaluate(() => {
    const create = () => new vandrel.AlertWindow({ title: 'Urgent', text: 'Read this', button: 'OK' });
    vandrel.focusManager.showWindow({ focus: 'urgent', important: true }, create);
  });
  const retry = await page.waitForSelector('#htmlRestartWindow button');
  await page.unroute(files);
  await retry.tap();
  await waitFor('window_shown AlertWindow');
  await closeAll();
  await player.isFree();
});

test('one arrow at a time points from where there is room, and hides under windows', async () => {
  const { page } = player;
  const places = await page.evaluate(() => {
    const { PointerView, Scenes } = vandrel;
    const scene = Scenes.GetRunningScene()!;
    const { width, height } = scene;
    const spots = [
      [width / 2, height / 2],
      [width / 2, height - 60],
      [60, height / 2],
      [width - 60, height / 2],
    ] as const;
    return spots.map(([x, y]) => {
      const target = new engineLibrary.Node();
      target.setContentSize(80, 80);
      target.setPosition(x - 40, y - 40);
      scene.addChild(target);
      const arrow = PointerView.create({ target, targetOffset: 5 });
      const arrows = scene.children.filter((node) => node instanceof PointerView).length;
      target.removeFromParent();
      return [arrow.direction, Math.round(arrow.x - x), Math.round(arrow.y - y), arrows];
    });
  });
  // Half of the target, half of the arrow, and the distance.
  expect(places).toEqual([
    ['down', 0, 120, 1],
    ['up', 0, -120, 1],
    ['left', 120, 0, 1],
    ['right', -120, 0, 1],
  ]);
  const isVisible = () => page.evaluate(() => vandrel.PointerView.currentPointer?.visible);
  await open('RoundButtonWindow', 'above');
  expect(await isVisible()).toBe(false);
  await waitFor('window_shown RoundButtonWindow');
  await closeAll();
  await page.waitForFunction(() => vandrel.PointerView.currentPointer?.visible);
  await page.evaluate(() => vandrel.PointerView.remove(vandrel.PointerView.currentPointer!));
  expect(await isVisible()).toBeUndefined();
});
