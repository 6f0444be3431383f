import { expect, test } from 'vitest';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';

const SECOND = 1000;

/** What the scene does when it has loaded, and a player who then does nothing. */
function open(level: number, hasAds = true): Player {
  const player = new Player({ level, hasAds });
  player.opens();
  vandrel.flyingAd!.reset();
  vandrel.userStatus.initTimeouts();
  return player;
}

function isOutAfter(seconds: number): boolean {
  pass(seconds * SECOND);
  return vandrel.flyingAd!.enabled;
}

test('it comes after a minute, flies for 45 seconds and rests for a minute', () => {
  open(18);
  expect([55, 20, 45, 40, 25].map(isOutAfter)).toEqual([false, true, false, false, true]);
});

test.each([
  ['below level 15', 14, true],
  ['on a bonus level', 15, true],
  ['without a video', 18, false],
])('it stays away %s', (_, level, hasAds) => {
  open(level, hasAds);
  expect(isOutAfter(75)).toBe(false);
});

test.each([
  ['a watched video pays a hint and uses up the limit', 'finish', 1, false],
  ['one that is broken off pays nothing, and it comes back', 'close', 0, true],
])('%s', (_, video, hints, isBack) => {
  const { app } = open(18);
  app.phone.controls.use('ads.video', video);
  const before = vandrel.boosters.getAmount(3);
  pass(75 * SECOND);
  vandrel.flyingAd!.onClick();
  pass(10 * SECOND);
  if (vandrel.focusManager.currentWindow()) app.closeWindow();
  expect([vandrel.boosters.getAmount(3) - before, isOutAfter(35)]).toEqual([hints, isBack]);
});
