import { expect, onTestFinished, test, vi } from 'vitest';
import { type GameStart, pass, START_TIME, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { AdsLimits } from './AdsLimits';
import { type AdChoices, MINUTE, paid, startWithAds } from './testing/watch';

const { STATE_READY, STATE_LIMITED, STATE_NOT_LOADED } = AdsLimits;
const TYPES = ['interstitial', 'booster_1', 'booster_2', 'booster_3', 'toolbar', 'hard', 'score_bar'];

/** Looks once a minute for a day, and watches whenever it may. */
function countWatchesOfDay(type: string): number {
  const { adsLimits } = vandrel;
  const start = Date.now();
  let watches = 0;
  for (let minute = 0; minute < 24 * 60; minute++) {
    vi.setSystemTime(start + minute * MINUTE);
    for (; adsLimits.state(type) === STATE_READY; watches++) adsLimits.watch(type);
  }
  return watches;
}

const days: [name: string, player: GameStart, choices: AdChoices, hasBanner: boolean, watches: number[]][] = [
  ['a beginner', { level: 9 }, {}, false, [0, 288, 48, 24, 0, 0, 288]],
  [
    'undecided, at the first level with interstitials',
    { level: 10 },
    {},
    false,
    [96, 288, 48, 24, 0, 0, 288],
  ],
  ['undecided to the last level', { level: 19 }, {}, false, [96, 288, 48, 24, 0, 0, 288]],
  [
    'a beginner where ads earn little',
    { level: 10 },
    { 'country.code': 'IN' },
    true,
    [144, 288, 96, 24, 0, 6, 288],
  ],
  ['not paid by level 20', { level: 20 }, {}, true, [144, 288, 96, 24, 0, 6, 288]],
  ['not paid by level 40', { level: 40 }, {}, true, [160, 288, 96, 24, 80, 6, 480]],
  ['not paid by level 80', { level: 80 }, {}, true, [180, 288, 96, 24, 80, 6, 1440]],
  [
    'too small a payment',
    { level: 80, stored: paid(2, START_TIME) },
    {},
    true,
    [180, 288, 96, 24, 80, 6, 1440],
  ],
  ['a payer', { level: 80, stored: paid(10, START_TIME) }, {}, false, [0, 288, 48, 0, 2, 0, 288]],
];

test.each(days)('a day of watches: %s', (_name, player, choices, hasBanner, watches) => {
  startWithAds(player, choices);
  expect(vandrel.bannerAd.canShow()).toBe(hasBanner);
  expect(TYPES.map(countWatchesOfDay)).toEqual(watches);
});

test('a window goes on over a restart, and tells when it ends', () => {
  const app = startWithAds();
  vandrel.adsLimits.watch('booster_1');
  pass(2000);
  app.restart();
  pass(1000);
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_LIMITED);
  const onUpdate = vi.fn();
  vandrel.adsLimits.on('update', onUpdate);
  skip(6 * MINUTE);
  expect(onUpdate).toHaveBeenCalled();
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_READY);
});

test('a window that a clock ahead of time has opened lasts no longer than any other, also over a restart', () => {
  const app = startWithAds();
  const now = Date.now();
  skip(365 * 24 * 60 * MINUTE);
  vandrel.adsLimits.watch('booster_1');
  pass(2000);
  vi.setSystemTime(now);
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_LIMITED);
  skip(3 * MINUTE);
  app.restart();
  skip(2 * MINUTE);
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_READY);
});

test('a window of a day ends at midnight', () => {
  startWithAds({ stored: paid(10, START_TIME) });
  vi.setSystemTime(new Date().setHours(23, 50, 0, 0));
  vandrel.adsLimits.watch('lives');
  expect(vandrel.adsLimits.getLimitLeftTime('lives')).toBe(10 * MINUTE);
});

test('a video keeps interstitials away for a minute, and never shortens their wait', () => {
  startWithAds();
  const { adsLimits } = vandrel;
  adsLimits.watch('product');
  expect([adsLimits.state('interstitial'), adsLimits.getLimitLeftTime('interstitial')]).toEqual([
    STATE_LIMITED,
    MINUTE,
  ]);
  skip(MINUTE);
  expect(adsLimits.state('interstitial')).toBe(STATE_READY);
  adsLimits.watch('interstitial');
  adsLimits.watch('product');
  expect(adsLimits.getLimitLeftTime('interstitial')).toBe(10 * MINUTE);
});

test('without a loaded ad only a VIP is offered a reward', () => {
  startWithAds({ hasAds: false });
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_NOT_LOADED);
  startWithAds({ hasAds: false, stored: paid(30, START_TIME) });
  expect(vandrel.adsLimits.state('booster_1')).toBe(STATE_READY);
});

test.each([
  ['for each type of game', { board: { actualLevel: 5 }, default: { actualLevel: 20 } }],
  ['for all of them', { actualLevel: 5 }],
])('the level that ends a tier may be given %s', (_name, threshold) => {
  startWithAds({ level: 10 });
  expect(vandrel.adsLimits.getTier()).toBe('undecided');
  const { THRESHOLDS } = AdsLimits;
  const { undecided } = THRESHOLDS;
  onTestFinished(() => void Object.assign(THRESHOLDS, { undecided }));
  Object.assign(THRESHOLDS, { undecided: threshold });
  expect(vandrel.adsLimits.getTier()).toBe('nonpayer20');
});
