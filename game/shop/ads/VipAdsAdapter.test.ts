import { expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { CountDownView } from '../../hud/timers/CountDownView';
import { type App, pass, START_TIME, skip } from '../../testing/startGame';
import * as texts from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import { askForVideo, MINUTE, paid, startWithAds } from './testing/watch';
import { VIPRewardedWindow } from './VIPRewardedWindow';
import { VipWait } from './VipWait';

const startVip = () => startWithAds({ coins: 33, stored: paid(30, START_TIME) });
/** As the window does when it is built. */
const beginWait = (app: App) =>
  new VipWait(VIPRewardedWindow, (app.window as VIPRewardedWindow)._windowArgs[0]);

test('a VIP gets a window in place of the video, until the status runs out', () => {
  const app = startVip();
  const cancelled = askForVideo('booster_1');
  expect([app.window instanceof VIPRewardedWindow, askForVideo()]).toEqual([true, ['failure']]);
  app.closeWindow();
  const waited = askForVideo('booster_1');
  pass(beginWait(app).durationMs + 1000);
  app.closeWindow();
  expect([cancelled, waited, vandrel.adsLimits.getWatchCount('booster_1')]).toEqual([
    ['failure'],
    ['reward'],
    1,
  ]);

  skip(31 * 24 * 60 * MINUTE);
  askForVideo();
  expect(app.phone.sheets.top?.look).toBe('video');
});

test('a turn of the phone replaces the view of the wait, and the reward still comes', () => {
  const app = startVip();
  const answers = askForVideo();
  const wait = beginWait(app);
  const label = { fitTo: EMPTY_FUNCTION, getFontSize: () => 60 };
  vi.spyOn(texts, 'generateOnlyText').mockReturnValue(Object.assign(new Node(), label) as never);
  new CountDownView(wait.countDown, { font: { size: 60 } }).cleanup();
  pass(wait.durationMs + 1000);
  app.closeWindow();
  expect(answers).toEqual(['reward']);
});

test('a skip is paid in the step that gives its reward, so a kill before that costs nothing', () => {
  const app = startVip();
  const answers = askForVideo();
  beginWait(app).skip();
  pass(2000);
  expect([answers, vandrel.user.gold]).toEqual([[], 33]);
  app.closeWindow();
  expect([answers, vandrel.user.gold]).toEqual([['reward'], 18]);
});

test('a window that loses the screen ends its request, so that later ads and the back key work', () => {
  startVip();
  const answers = askForVideo();
  vandrel.focusManager.distract({ focus: 'sceneRefresh', action: (next) => next() });
  expect([answers, vandrel.rewardedAdsManager.adIsRunning()]).toEqual([['failure'], false]);
});

test('each reward makes the wait longer and dearer, a pause shortens it, and a cancel changes nothing', () => {
  startVip();
  const onReward = vi.fn();
  const terms: [seconds: number, price: number][] = [];
  const begin = () => {
    const wait = new VipWait(VIPRewardedWindow, onReward);
    terms.push([wait.durationMs / 1000, wait.skipPrice]);
    return wait;
  };
  begin().cancel();
  const skipped = begin();
  skipped.skip();
  skipped.skip();
  pass(15_000);
  begin();
  pass(15_000);
  const tooDear = begin();
  vandrel.user.spendHard('test', 14);
  tooDear.skip();
  tooDear.cancel();
  skip(11 * MINUTE);
  begin();
  expect(terms).toEqual([
    [12, 15],
    [12, 15],
    [14, 18],
    [16, 20],
    [12, 15],
  ]);
  expect(onReward.mock.calls).toEqual([[15], [0]]);
});
