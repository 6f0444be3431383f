import { expect, test, vi } from 'vitest';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { DAY, listLogged } from '../../player/stats/testing/events';
import { pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

for (const picture of ['quillery_en', 'brimlow_en', 'brimlow_ru', 'quonder_en', 'tazzlet_en']) {
  const name = `crosspromo_${picture}`;
  bundles[name] = new Bundle(name, { meta: {} });
}

test('only other games of the table have a link, in the order of their priority', async () => {
  startGame({ level: 6 });
  const { crossPromo } = vandrel;
  const promotions = await crossPromo.listPromotions();
  expect(promotions.map(({ id }) => id)).toEqual(['brimlow', 'quonder', 'tazzlet']);
  expect(promotions[0]!.link).toMatch(/\?id=com\.example\.brimlow&utm_campaign=quillery$/);
  for (const key of ['priorities', 'constructor', 'https://elsewhere.example']) {
    expect(crossPromo.createPromotion(key)).toBeUndefined();
  }
});

test.each([
  ['ru', 'crosspromo_brimlow_ru'],
  ['ja', 'crosspromo_brimlow_en'],
])('the picture for %s is %s', (language, bundleName) => {
  startGame({ level: 6 });
  Object.assign(vandrel.settings, { language });
  expect(vandrel.crossPromo.createPromotion('brimlow')).toMatchObject({ bundleName });
});

test('the mark stays away for a week, over a restart, and a game is reported as available once', async () => {
  const app = startGame({ level: 6 });
  await vandrel.crossPromo.updatePromotion();
  expect([vandrel.crossPromo.hasMark(), vandrel.crossPromo.hasMark()]).toEqual([true, true]);
  expect(listLogged(app, /^crosspromo_available-brimlow/)).toHaveLength(1);
  vandrel.crossPromo.saveShownMarkTime();
  pass(2000);
  app.restart();
  await vandrel.crossPromo.updatePromotion();
  skip(6 * DAY);
  expect(vandrel.crossPromo.hasMark()).toBe(false);
  skip(DAY);
  expect(vandrel.crossPromo.hasMark()).toBe(true);

  // Closed while the clock was ahead.
  vandrel.crossPromo.saveShownMarkTime();
  vi.setSystemTime(Date.now() - 365 * DAY);
  expect(vandrel.crossPromo.hasMark()).toBe(true);
});
