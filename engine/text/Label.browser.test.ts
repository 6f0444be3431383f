/*
 * Draws labels in a real browser, once per render mode, and judges them by the pixels that the
 * page reads back. Each mode opens one page and starts the engine there before its tests, which
 * then replace each other's scene.
 */
import { readFile } from 'node:fs/promises';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import type { texts as Texts } from './Label.page';

/**
 * Lives in the page, not here: functions given to evaluate run there and can't see this file's
 * variables, so values are passed as arguments.
 */
declare const texts: typeof Texts;

const FONT = 'node_modules/@expo-google-fonts/m-plus-rounded-1c/900Black/MPLUSRounded1c_900Black.ttf';

afterAll(closeBrowser);

describe.each(['webgl', 'canvas'] as const)('%s draws', (mode) => {
  let opened: ModulePage;
  beforeAll(async () => {
    opened = await openModule('engine/text/Label.page.ts', {
      width: 400,
      height: 200,
      deviceScaleFactor: 2,
      // Serves the font that the last test loads; other paths give undefined.
      files: async (path) => (path === '/black.ttf' ? ['font/ttf', await readFile(FONT)] : undefined),
    });
    await opened.page.evaluate((renderMode) => texts.start(renderMode), mode);
  });
  afterAll(() => opened.close());

  test.each(['latin', 'japanese', 'arabic', 'stroke', 'box'])('a label: %s', async (name) => {
    const { box, ink, fontSize } = await opened.page.evaluate((label) => texts.show(label), name);
    // All letters are inside of the size that the label tells, and fill it, so none was cut off or left out.
    const edge = 0.5;
    // Half a design unit is one device pixel at a ratio of 2.
    expect(ink.x).toBeGreaterThanOrEqual(box.x - edge);
    expect(ink.y).toBeGreaterThanOrEqual(box.y - edge);
    expect(ink.x + ink.width).toBeLessThanOrEqual(box.x + box.width + edge);
    expect(ink.y + ink.height).toBeLessThanOrEqual(box.y + box.height + edge);
    expect(ink.width / box.width).toBeGreaterThan(0.85);
    expect(ink.height / box.height).toBeGreaterThan(0.6);
    if (name === 'box') expect(fontSize).toBeLessThan(40);
    expect(opened.errors).toEqual([]);
  });

  test.each(['text', 'colour', 'tint', 'leaves'] as const)(
    'a label that shares its picture changes alone: %s',
    async (change) => {
      const { before, after } = await opened.page.evaluate((what) => texts.share(what), change);
      // Both halves start within 5 percent of each other; afterwards the left must match exactly,
      // while red, for one, keeps about a third of a white letter's light.
      expect(before[1]! / before[0]!).toBeCloseTo(1, 1);
      expect(after[0]).toBe(before[0]);
      expect(after[1]).toBeLessThan(before[1]! / 2);
    },
  );

  test('shared pictures look the same in every row and on every page', async () => {
    expect(await opened.page.evaluate(() => texts.countSpoiltByPages())).toBe(0);
  });

  test('a font that comes late is measured anew', async () => {
    const found = await opened.page.evaluate(() => texts.loadFont('Late Font', 'black.ttf'));
    // True when the engine hands out a new metrics object after loading, so the one measured with
    // the fallback font isn't reused.
    expect(found.metrics).toBe(true);
    expect(Math.abs(found.after - found.before)).toBeGreaterThan(10);
  });
});
