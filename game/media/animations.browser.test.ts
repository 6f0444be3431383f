import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage } from '../../tests/browser';
import type {} from './testing/films';
import { openMediaPage } from './testing/openMediaPage';

/** A folder for the pictures, to be looked at frame by frame. */
const { SHOTS } = process.env;

let opened: ModulePage;

beforeAll(async () => {
  opened = await openMediaPage('game/media/testing/films.ts', { width: 375, height: 667 });
});
afterAll(async () => {
  await opened.close();
  await closeBrowser();
  expect(opened.errors).toEqual([]);
});

/** What stays changed after an animation; all others leave the node as it was. */
const ENDS: Record<string, string> = {
  squeezeJump: 'moved by 0 180',
  upgrade: 'gone',
  countTo: 'counted to 250/300',
  jumpCollect: 'on the counter',
  animateCollect: 'on the counter, scaled',
  disappear: 'hidden',
};

test('every standard animation is seen to move, and leaves its node as it should', async () => {
  const { page } = opened;
  const names = await page.evaluate(() => {
    const { run, ...members } = mediaPage.vandrel.StandartAnimations;
    return Object.keys(members) as typeof filmPage.names;
  });
  for (const name of names) {
    const { strip, isAlive, end } = await page.evaluate(([one, count]) => filmPage.film(one, count), [
      name,
      SHOTS ? 12 : 4,
    ] as const);
    if (SHOTS) {
      mkdirSync(SHOTS, { recursive: true });
      writeFileSync(join(SHOTS, `${name}.png`), Buffer.from(strip.split(',')[1]!, 'base64'));
    }
    expect(isAlive, name).toBe(true);
    // It sways for ever.
    if (name !== 'hovering') expect(end, name).toBe(ENDS[name] ?? '');
  }
});

test('a reward lands on a moving counter, which then counts up', async () => {
  const seen = await opened.page.evaluate(() => {
    const { look } = filmPage.sendCoin();
    return [0.3, 0.29, 0.05, 0.6].map((seconds) => {
      mediaPage.pass(seconds);
      return look();
    });
  });
  expect(seen[0]!.way).toBeGreaterThan(100);
  expect(seen.map(({ count }) => count)).toEqual(['12/300', '12/300', expect.any(String), '300/300']);
  expect(seen[2]!.count).toMatch(/^([2-9]\d|1[3-9])\/300$/);
  expect(seen[3]!.way).toBe(0);
});

test('cut short by a turn of the phone, it still ends on the counter, and with the right number', async () => {
  const { page } = opened;
  await page.evaluate(() => {
    Object.assign(globalThis, { coin: filmPage.sendCoin() });
    mediaPage.pass(0.3);
  });
  await page.setViewportSize({ width: 667, height: 375 });
  const seen = await page.evaluate(async () => {
    const { coin, mediaPage: stage } = globalThis as unknown as {
      coin: ReturnType<typeof filmPage.sendCoin>;
      mediaPage: typeof mediaPage;
    };
    stage.vandrel.resolution.setupDesignResolution();
    await Promise.resolve();
    const landed = coin.look();
    stage.pass(0.6);
    return [landed, coin.look()];
  });
  expect(seen.map(({ way }) => way)).toEqual([0, 0]);
  expect(seen[1]!.count).toBe('300/300');
});
