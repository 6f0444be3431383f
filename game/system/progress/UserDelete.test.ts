import { expect, test, vi } from 'vitest';
import { Scene } from '#engine';
import * as running from '../../media/runningScene';
import { LoaderScene } from '../../scenes/loader/LoaderScene';
import { type App, pass, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DeleteAccountInformationWindow } from './DeleteAccountInformationWindow';
import { DeleteAccountRestartWindow } from './DeleteAccountRestartWindow';
import { look, SEND_PATH, SYNC_MS, serverCopy, signInAs, startSignedIn, userId } from './testing/phones';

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

test('the server hears of a plan though the start ends on the loading scene', () => {
  const app = startSignedIn({ level: 20, coins: 50 });
  const scene = Object.setPrototypeOf(new Scene(), LoaderScene.prototype);
  scene.showBackground = () => {};
  vi.spyOn(running, 'getRunningScene').mockReturnValue(scene);
  plan(app);
  expect(serverCopy(app)).toMatchObject({ userdelete: { planned: vandrel.userDelete.planned } });
});

test('an erased account stays erased, on the phone and on the server', () => {
  const app = startSignedIn({ level: 20, coins: 50 });
  plan(app);
  skip(90 * DAY - 60_000);
  reopen(app);
  expect(app.window).toBeInstanceOf(DeleteAccountInformationWindow);
  app.kill();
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

test('a cancelling that the server has not heard of in time brings the account back', () => {
  const app = startSignedIn({ level: 20, coins: 50 });
  plan(app);
  app.isOnline = false;
  reopen(app);
  vandrel.userDelete.cancelDeletion();
  pass(SYNC_MS);
  skip(91 * DAY);
  expect(serverCopy(app)).toEqual({});
  app.isOnline = true;
  reopen(app);
  expect([look().coins, serverCopy(app)?.users, app.windows]).toMatchObject([50, { gold: 50 }, []]);
});

test('a phone that is further, and has not heard of the plan, does not undo it', () => {
  const phone = startSignedIn({ level: 20 });
  const tablet = startSignedIn({ name: 'tablet', servers: phone.servers });
  tablet.isOnline = false;
  vandrel.user.incPhysicalLevel();
  pass(SYNC_MS);
  reopen(phone);
  plan(phone);
  tablet.isOnline = true;
  reopen(tablet);
  expect(look().level).toBe(21);
  for (const app of [tablet, phone]) {
    reopen(app);
    expect(app.window).toBeInstanceOf(DeleteAccountInformationWindow);
  }
});

test('a plan leaves the phone with its account', () => {
  const app = startSignedIn({ level: 20, coins: 50 });
  plan(app);
  signInAs(app, 'bob');
  pass(SYNC_MS);
  skip(91 * DAY);
  reopen(app);
  expect([look().coins, serverCopy(app)?.users, app.windows]).toMatchObject([50, { gold: 50 }, []]);
});

test.each([
  ['nobody has taken', false],
  ['the server has refused', true],
])('a copy on a phone that another account uses, which %s, does not outlive its account', (_, isRefused) => {
  const app = startSignedIn({ level: 20, coins: 50 });
  const [id, { progress }] = [userId(), app.servers.services];
  app.servers.faults.add({ kind: 'cut', path: SEND_PATH, times: 9 });
  vandrel.user.earnHard('other', 5);
  signInAs(app, 'anna');
  pass(SYNC_MS);
  progress.plant(id, { userdelete: { planned: Date.now() + 90 * DAY } });
  app.servers.faults.clear();
  if (isRefused) pass(70_000);
  skip(91 * DAY);
  signInAs(app, '');
  pass(SYNC_MS);
  reopen(app);
  expect(app.window).toBeInstanceOf(DeleteAccountRestartWindow);
  expect(progress.read(id)).toEqual({});
});

test('a plan whose time comes during play is carried out when the screen is free', () => {
  const app = startSignedIn({ level: 5 });
  vandrel.userDelete.updateInfo({ planned: Date.now() + 1000 });
  pass(2000);
  app.showMap();
  pass(100);
  expect(app.window).toBeInstanceOf(DeleteAccountRestartWindow);
});
