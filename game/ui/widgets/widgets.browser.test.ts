import { afterAll, describe, expect, it } from 'vitest';
import type { ModulePage, ModulePageOptions } from '../../../tests/browser';
import { ask, closeStages, frames, openStage, placeOf, shoot, swipe } from './testing/openStage';

const open = (name: string, options: ModulePageOptions): Promise<ModulePage> =>
  openStage(`game/ui/widgets/testing/${name}.ts`, options);

afterAll(closeStages);

describe('a window over the shadow', () => {
  const screens: [layout: string, width: number, height: number, mode: number][] = [
    ['upright', 430, 932, 0],
    ['square', 900, 900, 1],
    ['wide', 1200, 600, 2],
  ];
  it.each(screens)('%s: its button answers a tap in the next frame', async (layout, width, height, mode) => {
    const { page, errors } = await open('window', { width, height });
    expect(await ask(page, 'vandrel.resolution.mode')).toBe(mode);
    await page.waitForFunction('!stage.layer.getNumberOfRunningActions()');
    expect(await ask(page, 'layer.opacity')).toBe(150);
    await shoot(page, `window-${layout}`);

    const { x, y } = await placeOf(page, 'next');
    await page.mouse.move(x, y);
    await page.mouse.down();
    const pressed = await ask(page, 'next.background.getSpriteFrame() === next.settings.type.button_on_png');
    await frames(page, 1);
    await shoot(page, `window-${layout}-pressed`);
    await page.mouse.up();
    expect([pressed, await ask(page, 'clicks')]).toEqual([true, ['next']]);
    expect(await ask(page, 'fired')).toEqual(['ui.button.click', 'ui.button.haptic']);
    expect(errors).toEqual([]);
  });
});

describe('a list', () => {
  it('follows the finger, runs on, springs back at its end and scrolls to a row', async () => {
    const { page, errors } = await open('list', { width: 430, height: 932 });
    const position = () => ask<number>(page, 'view.getContainerPosition().y');
    const [top, bottom] = await ask<number[]>(page, '[view.max.y, view.min.y]');
    const middle = await placeOf(page, 'view');
    const at = (dy: number) => ({ x: middle.x - 80, y: middle.y + dy });
    /** Where the finger has left the list. Until somebody has looked, a busy machine would let it run on and come to rest. */
    const swipeAndLook = async (from: number, to: number, steps: number) => {
      await ask(page, 'director.scheduler.setTimeScale(0)');
      await swipe(page, at(from), at(to), steps);
      const released = await position();
      await ask(page, 'director.scheduler.setTimeScale(1)');
      return released;
    };
    await page.waitForFunction('stage.view.barContainer.opacity === 255');
    await shoot(page, 'list');

    // A slow drag ends where the finger lifts.
    expect(top! - (await swipeAndLook(150, -50, 12))).toBeGreaterThan(100);

    const released = await swipeAndLook(200, -200, 5);
    await expect.poll(async () => released - (await position())).toBeGreaterThan(300);
    await shoot(page, 'list-flung');

    // Back up, and beyond the first row: it is pulled with resistance and springs back.
    await ask(page, 'view.scrollToDefault()');
    expect(await swipeAndLook(-200, 200, 8)).toBeGreaterThan(top!);
    await shoot(page, 'list-pulled');
    await page.waitForFunction(`Math.abs(stage.view.getContainerPosition().y - ${top}) < 0.001`);

    await ask(page, 'void view.scrollTo(rows[24], 0.3)');
    await page.waitForFunction('!stage.view.getNumberOfRunningActions()');
    expect(await ask(page, '[view.isVisibleNode(rows[24]), rows[0].visible, rows[39].visible]')).toEqual([
      true,
      false,
      false,
    ]);
    await shoot(page, 'list-row-25');
    const row = await placeOf(page, 'rows[24].children[1].children[1]');
    await page.touchscreen.tap(row.x, row.y);
    expect(await ask(page, 'clicks')).toEqual([25]);

    await ask(page, 'void view.scrollTo(2)');
    expect(await position()).toBe(bottom);
    expect(errors).toEqual([]);
  });
});

it('texts wrap, shrink and keep their signs', async () => {
  const { page, errors } = await open('texts', { width: 700, height: 1000 });
  await shoot(page, 'texts');
  const text = <T>(name: string, member: string) => ask<T>(page, `texts[${JSON.stringify(name)}].${member}`);
  const lines = (name: string) => text<string[]>(name, 'getLines()');

  expect(await lines('wrapping')).toEqual(['Join the letters', 'to find every word', 'of the crossword']);
  expect((await lines('a word left alone')).pop()).not.toBe('go');
  expect((await lines('asked for by the writer')).pop()).toBe('go');
  expect(await text('asked for by the writer', 'getFontSize()')).toBe(34);
  const japanese = await lines('Japanese full stop');
  expect([japanese.length > 1, japanese.some((line) => line.startsWith('。'))]).toEqual([true, false]);

  expect(await lines('two long words on a button')).toEqual(['Сверхсложный', 'уровень']);
  expect(await lines('on a low button')).toHaveLength(1);

  // The short last line of an Arabic text stands at the right.
  const inkStart = await ask<number>(
    page,
    `(() => {
      const { image } = texts.Arabic.picture.texture;
      const { width, height } = image;
      const { data } = image.getContext('2d').getImageData(0, height * 0.7, width, height * 0.3);
      const columns = Array.from({ length: width }, (_, x) => x);
      return columns.findIndex((x) => data.some((value, at) => value && at % 4 === 3 && (at >> 2) % width === x)) / width;
    })()`,
  );
  expect(inkStart).toBeGreaterThan(0.15);

  expect(await text('fitted to a width', 'width')).toBeLessThanOrEqual(260);
  expect(await text('fitted to a height', 'height')).toBeLessThanOrEqual(50);
  expect(await text('icons fitted', 'width')).toBeLessThanOrEqual(300);

  // A word of which only a part stands out stays one.
  const words = await ask<number[]>(
    page,
    'emphasised.children[0].children.map((line) => line.children.length)',
  );
  expect([words, await ask(page, 'emphasised.height * emphasised.scale <= 60')]).toEqual([[4, 1], true]);

  // A sentence without blanks wraps too, and fills its lines.
  const width = await ask<number>(page, 'japanese.width');
  expect([width > 220, width <= 300]).toEqual([true, true]);

  // While a text is typed, no word moves to another line.
  await ask(page, 'void texts.wrapping.byLetterAnimation({ speed: 0.002, delay: 0 })');
  await page.waitForFunction('!stage.texts.wrapping._byLetterAnimationRunning');
  expect((await text<string>('wrapping', 'getString()')).split('\n')).toEqual(await lines('wrapping'));
  expect(errors).toEqual([]);
});
