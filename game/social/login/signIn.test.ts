import { expect, test } from 'vitest';
import { createAccount } from '../../../local/host/settings';
import { issueToken } from '../../../local/tokens';
import { CHECK_PATH, SYNC_MS, serverCopy, startSignedIn, userId } from '../../system/progress/testing/phones';
import { type App, pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { SignInWindow } from './SignInWindow';

const PLAYER = { level: 18, coins: 150 };
const MINUTE_MS = 60_000;
const REFRESH = 'AndroidSocialPlugin.refresh';

/** For longer than a token lives. */
const sleep = () => skip(3 * 60 * MINUTE_MS);

function restart(app: App): void {
  app.restart();
  app.showMap();
}

function inTunnel(app: App, play: (app: App) => void): void {
  app.isOnline = false;
  play(app);
  pass(80_000);
  app.isOnline = true;
}

const savedCoins = (app: App) => (serverCopy(app)?.users as { gold: number } | undefined)?.gold;

const refuse = (app: App, times: number) =>
  app.servers.faults.add({ kind: 'fail', status: 403, path: CHECK_PATH, times });

const interruptions: [name: string, savedWithinMs: number, play: (app: App) => void][] = [
  ['a rest', SYNC_MS, sleep],
  [
    'a rest after which the phone has to find its network first',
    SYNC_MS,
    (app) => {
      app.isOnline = false;
      sleep();
      app.isOnline = true;
    },
  ],
  ['a rest that ends in a tunnel', 2 * MINUTE_MS, (app) => inTunnel(app, sleep)],
  ['a start in a tunnel', 2 * MINUTE_MS, (app) => inTunnel(app, restart)],
  [
    'a rest after which the phone cannot tell at once who is signed in',
    40_000,
    (app) => {
      app.servers.faults.add({ kind: 'stall', ms: 300, path: CHECK_PATH });
      app.phone.react(REFRESH, { code: 1, times: 1 });
      sleep();
    },
  ],
  [
    'a start at which the server refuses everybody for a while',
    2 * MINUTE_MS,
    (app) => {
      refuse(app, 4);
      restart(app);
      pass(3 * MINUTE_MS);
    },
  ],
];

test.each(interruptions)('whoever is signed in is saved after %s, without a window', (_, ms, play) => {
  const app = startSignedIn(PLAYER);
  app.showMap();
  play(app);
  vandrel.user.earnHard('other', 30);
  pass(ms);
  expect([savedCoins(app), app.windows]).toEqual([180, []]);
});

test('a start waits for the token, and so asks the server once', () => {
  const app = startSignedIn(PLAYER);
  restart(app);
  pass(SYNC_MS);
  expect(app.requests.filter(({ path }) => path.startsWith(CHECK_PATH))).toHaveLength(1);
});

test('a guest whom the server refuses is asked for no account, and saved when it is well', () => {
  const app = startGame(PLAYER);
  refuse(app, 2);
  restart(app);
  pass(3 * MINUTE_MS);
  expect([savedCoins(app), app.windows]).toEqual([150, []]);
});

test('a sign-in that only the player can renew is asked for at each start, and then all is saved', () => {
  let token: string | undefined = 'dead';
  const app = startGame({
    ...PLAYER,
    prepare: ({ phone }) => {
      const { signIn } = phone.plugins.facebook;
      signIn.signInAs('');
      if (token)
        phone.react('FacebookPlugin.init', { data: { userID: '7000000000000001', accessToken: token } });
    },
  });
  for (let start = 0; start < 2; start++) {
    restart(app);
    pass(SYNC_MS);
    expect(app.windows).toEqual([expect.any(SignInWindow)]);
  }
  token = undefined;
  connector.social.loginCallback(() => {}, { source: 'facebook' });
  app.phone.sheets.press('own account');
  pass(SYNC_MS);
  expect([connector.synchronizer.status, savedCoins(app)]).toEqual(['idle', 150]);
});

test('a sign-in that was refused by mistake is not lost, though the player does not sign in anew', () => {
  const prepare = ({ phone }: App) => phone.plugins.facebook.signIn.signInAs('');
  const app = startGame({ ...PLAYER, prepare });
  refuse(app, 2);
  restart(app);
  pass(SYNC_MS);
  app.closeWindow();
  pass(2 * MINUTE_MS);
  expect([savedCoins(app), app.windows.length]).toEqual([150, 1]);
});

test('whoever never plays for long is asked, too, when the phone cannot tell who it is', () => {
  const app = startSignedIn(PLAYER);
  app.showMap();
  app.phone.react(REFRESH, { code: 1 });
  for (let visit = 0; visit < 5; visit++) {
    sleep();
    pass(100_000);
  }
  expect(app.windows).toEqual([expect.any(SignInWindow)]);
});

test.each(['android', 'facebook'] as const)('a cancelled sign-in with %s is none', (source) => {
  const plugin = { android: 'androidSocial', facebook: 'facebook' } as const;
  const app = startGame({
    ...PLAYER,
    prepare: ({ phone }) => phone.plugins[plugin[source]].signIn.signInAs(''),
  });
  refuse(app, Infinity);
  const answers: boolean[] = [];
  connector.social.loginCallback((isLoggedIn) => answers.push(isLoggedIn), { source });
  app.phone.sheets.press('cancel');
  pass(100);
  expect([answers, connector.social.isLoggedIn()]).toEqual([[false], false]);
});

test('a server that refuses every token is asked now and then, and so is the phone', () => {
  const app = startSignedIn(PLAYER);
  const { userId: account } = createAccount('');
  const answers = Array.from({ length: 500 }, (_, n) => ({
    data: { userId: account, accessToken: `token ${n}` },
    times: 1,
  }));
  app.phone.react(REFRESH, ...answers);
  refuse(app, Infinity);
  app.requests.length = 0;
  app.phone.calls.length = 0;
  sleep();
  pass(10 * MINUTE_MS);
  expect(app.requests.filter(({ path }) => path.startsWith(CHECK_PATH)).length).toBeLessThan(25);
  expect(app.phone.calls.filter(({ method }) => method === REFRESH).length).toBeLessThan(15);
});

test.each([
  ['before', 1000],
  ['after', 3000],
])('whoever chooses another account %s a slow phone has named its own plays with theirs', (_, chooseMs) => {
  const { userId: own } = createAccount('');
  const data = { userId: own, accessToken: issueToken(own) };
  const app = startGame({
    prepare: ({ phone }) => phone.react(REFRESH, { data, delayMs: 12_000, times: 1 }),
  });
  pass(START_TIME + 10_000 - Date.now());
  connector.social.loginCallback(() => {}, { source: 'android' });
  pass(chooseMs);
  app.phone.sheets.open.at(-1)?.press('@anna');
  pass(SYNC_MS);
  const { userId: annas } = createAccount('anna');
  expect([userId(), connector.social.isConnected()]).toEqual([`android_${annas}`, true]);
  expect(connector.platform.getAccessToken()).toContain(annas);
  expect(app.requests.filter(({ path }) => path.includes('/users/off/'))).toHaveLength(1);
});

test('whoever signs in again stays signed in when an older answer says that nobody is', () => {
  const app = startSignedIn(PLAYER);
  app.phone.react(REFRESH, { data: {}, delayMs: 12_000, times: 1 });
  sleep();
  pass(3000);
  connector.social.loginCallback(() => {}, { source: 'android' });
  pass(1000);
  app.phone.sheets.open.at(-1)?.press('own account');
  pass(12_000);
  expect(connector.social.isLoggedIn()).toBe(true);
});

test('the phone’s answer counts when the game’s record has put an older id back meanwhile', () => {
  startSignedIn({ user: { id: '__1' } });
  expect(userId()).toMatch('android_');
});

test('whoever signs in to the phone while the app sleeps plays their own progress after it', () => {
  const app = startSignedIn(PLAYER);
  const owner = userId();
  app.phone.plugins.androidSocial.signIn.signInAs('anna');
  sleep();
  pass(SYNC_MS);
  expect(userId()).toBe(`android_${createAccount('anna').userId}`);
  expect(connector.synchronizer.status).toBe('idle');
  expect(app.servers.services.progress.read(owner)).toMatchObject({ users: { gold: 150 } });
});
