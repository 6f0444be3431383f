import { expect, test } from 'vitest';
import { type App, pass, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DeleteAccountInformationWindow } from './DeleteAccountInformationWindow';
import { DeleteAccountRestartWindow } from './DeleteAccountRestartWindow';
import { look, SYNC_MS, serverCopy, startSignedIn } from './testing/phones';

const DAY = 86_400_000;

function reopen(app: App): void {
  app.restart();
  pass(SYNC_MS);
}

function plan(app: App): void {
  vandrel.focusManager.display({ focus: 'confirmation', action: () => vandrel.userDelete.startDeletion() });
  expect(app.wantsReload).toBe(true);
  reopen(app);
}

test('a plan reaches the other phone, and so does its cancelling there', () => {
  const first = startSignedIn({ level: 20, coins: 50 });
  const second = startSignedIn({ name: 'anna', servers: first.servers });
  // The second phone holds the session now, so the plan has to be pushed.
  reopen(first);
  reopen(second);
  first.isOnline = false;
  reopen(first);
  first.isOnline = true;
  plan(first);
  expect(first.window).toBeInstanceOf(DeleteAccountInformationWindow);

  reopen(second);
  expect(second.window).toBeInstanceOf(DeleteAccountInformationWindow);
  vandrel.userDelete.cancelDeletion();
  pass(SYNC_MS);
  reopen(first);
  skip(91 * DAY);
  reopen(first);
  expect([
    first.windows.filter((window) => window instanceof DeleteAccountRestartWindow),
    look().coins,
  ]).toEqual([[], 50]);
});

test('an erased account stays erased, on the phone and on the server', () => {
  const app = startSignedIn({ level: 20, coins: 50 });
  plan(app);
  skip(90 * DAY - 60_000);
  reopen(app);
  expect(app.window).toBeInstanceOf(DeleteAccountInformationWindow);
  skip(60_000);
  reopen(app);
  expect(app.window).toBeInstanceOf(DeleteAccountRestartWindow);

  vandrel.user.save();
  pass(120_000);
  app.phone.setForeground(false);
  pass(1000);
  expect([app.phone.appStore.list(), serverCopy(app)]).toEqual([[], {}]);
  reopen(app);
  expect([look().level, look().coins, app.windows]).toEqual([1, 0, []]);
});

test('a phone that has slept through the whole time does not bring the account back', () => {
  const first = startSignedIn({ level: 20, coins: 50 });
  const second = startSignedIn({ name: 'anna', servers: first.servers });
  reopen(first);
  plan(first);
  skip(91 * DAY);
  reopen(first);
  reopen(first);
  vandrel.user.earnHard('other', 5);
  pass(SYNC_MS);

  reopen(second);
  expect(second.window).toBeInstanceOf(DeleteAccountRestartWindow);
  reopen(second);
  expect([look().level, look().coins]).toEqual([1, 5]);
});

test('a plan whose time comes during play is carried out when the screen is free', () => {
  const app = startSignedIn({ level: 5 });
  vandrel.userDelete.updateInfo({ planned: Date.now() + 1000 });
  pass(2000);
  app.showMap();
  pass(100);
  expect(app.window).toBeInstanceOf(DeleteAccountRestartWindow);
});
