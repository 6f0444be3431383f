import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage } from '../../tests/browser';
import { expectFreeScreen } from './fixtures/freeScreen';
import { openScreen } from './fixtures/openScreen';
import type {} from './fixtures/screenPage';

let opened: ModulePage;

beforeAll(async () => {
  opened = await openScreen();
  await opened.page.evaluate(() => screenPage.hurry());
}, 90_000);
afterAll(closeBrowser);

const changeOf = (old: string, next: string) => [
  `${old} onDestruct`,
  `${old} onDestroy`,
  `${next} onSceneLoaded`,
  `${next} onReady`,
  `${next} onAfterResize`,
  'free focus',
];

test('boot, map, level and back: each scene gives its bundles on, and keeps them for one way back', async () => {
  const { page, errors } = opened;
  const look = () =>
    page.evaluate(() => ({ log: screenPage.log.splice(0), held: screenPage.countReferences() }));
  const always = { main: 1, ui: 1 };
  const map = { main_background_vertical: 1 };
  const level = { game_background_vertical: 1, game: 1 };
  expect(await look()).toEqual({
    log: ['main onSceneLoaded', 'main onReady', 'main onAfterResize', 'free focus'],
    held: { ...always, ...map, loading_scene_vertical: 1 },
  });

  const playLevel = () =>
    page.evaluate(() => {
      const bundles = ['game_background_vertical', 'game'];
      return screenPage.goTo(screenPage.createScene('game', { bundles }));
    });
  await playLevel();
  expect(await look()).toEqual({ log: changeOf('main', 'game'), held: { ...always, ...map, ...level } });
  await page.evaluate(() => screenPage.goTo(screenPage.createScene('main')));
  expect(await look()).toEqual({ log: changeOf('game', 'main'), held: { ...always, ...map, ...level } });
  await expectFreeScreen(page);
  expect(errors).toEqual([]);
}, 60_000);

test('a scene goes: its open window gives its bundles back unclosed, a retained node keeps its place', async () => {
  const { page, errors } = opened;
  const result = await page.evaluate(async () => {
    const { vandrel, createScene, openByName, countReferences, log, Node } = screenPage;
    const { focusManager, scenes, SceneComponent, Scenes } = vandrel;
    const traveller = new Node();
    Scenes.GetRunningScene()!.addChild(traveller);
    traveller.setPosition(120, 340);
    SceneComponent.retainBetweenScenes(traveller);
    openByName('AlertWindow', 'alert');
    await new Promise<void>((shown) => vandrel.eventBus.once('window_shown', () => shown()));
    const before = { held: countReferences().alert_window, place: traveller.convertToWorldSpace() };

    const next = createScene('main');
    await new Promise<void>((done) => {
      const action = (end: () => void) => scenes.replaceScene(next, end);
      focusManager.display({ focus: 'away', stack: true, action });
      focusManager.on('changeFocus', () => focusManager.focus === 'alert' && done(), next);
    });
    const after = { held: countReferences().alert_window, place: traveller.convertToWorldSpace() };
    const windows = focusManager.listWindows().length;
    const isClosed = log.includes('window_closed AlertWindow');
    const isTaken = traveller.parent === next;
    focusManager.freeFocus('alert');
    traveller.removeFromParent();
    return { before, after, windows, isClosed, isTaken, retained: SceneComponent.RETAINED_NODES.size };
  });
  const { place } = result.before;
  expect(result).toEqual({
    before: { held: 1, place },
    after: { held: undefined, place },
    windows: 0,
    isClosed: false,
    isTaken: true,
    retained: 0,
  });
  await expectFreeScreen(page);
  expect(errors).toEqual([]);
}, 60_000);

test('a test that ends with a held screen tells how it came to that', async () => {
  const { page } = opened;
  await page.evaluate(() => screenPage.openByName('FramedWindow', 'forgotten'));
  await expect(expectFreeScreen(page)).rejects.toThrow(/\+away -away -alert \+forgotten/);
  await page.evaluate(() => screenPage.vandrel.focusManager.closeAllWindows());
  await expectFreeScreen(page);
}, 60_000);
