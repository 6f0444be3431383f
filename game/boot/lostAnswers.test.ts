import { expect, test } from 'vitest';
import { CHECK_PATH, playOnTablet, startSignedIn } from '../system/progress/testing/phones';
import { collectErrors, pass, startGame } from '../testing/startGame';
import { vandrel } from '../vandrel';

test.each(['AndroidPlatformPlugin.getAppSettings', 'LocalStoragePlugin.initialize'])(
  'the start goes on although the first answer to %s got lost',
  (method) => {
    startGame({
      level: 12,
      coins: 300,
      prepare: ({ phone }) => phone.react(method, { isLost: true, times: 1 }),
    });
    expect(vandrel.user.gold).toBe(300);
  },
);

test('the start goes on although the phone names device, language and advertising id by numbers', () => {
  const data = { defaultLanguage: 7, deviceName: 7, deviceVersion: 7, idfa: 7 };
  startGame({
    level: 12,
    coins: 300,
    prepare: ({ phone }) => phone.react('AndroidPlatformPlugin.getAppSettings', { data }),
  });
  expect([vandrel.user.gold, vandrel.settings.language]).toEqual([300, 'en']);
});

test.each(['de', 'de-DE', 'de_DE'])('a phone that says "%s" begins in German', (defaultLanguage) => {
  startGame({ settings: { defaultLanguage } });
  expect(vandrel.settings.language).toBe('de');
});

test.each([
  ['offline', 1500],
  ['no answer', 9000],
] as const)('with the network "%s" a start takes less than %i ms', (network, ms) => {
  const app = startSignedIn({ level: 12 });
  app.phone.handset.setNetwork(network);
  const begin = Date.now();
  app.restart();
  expect(Date.now() - begin).toBeLessThan(ms);
});

test('what another device has won is there at the start, though the configuration cannot be had', () => {
  const app = startSignedIn({ level: 12, coins: 10 });
  playOnTablet(app, ({ users }) => Object.assign(users, { gold: 500, progressCompare: 99 }));
  app.servers.faults.add({ kind: 'cut', path: '/quillery/config.json', times: Infinity });
  app.servers.faults.add({ kind: 'stall', ms: 300, path: CHECK_PATH });
  app.restart();
  expect([vandrel.user.gold, app.windows]).toEqual([500, []]);
});

test.each(['AppLovinPlugin.askPermission', 'AdjustPlugin.getAttribution', 'AndroidSocialPlugin.refresh'])(
  'the start goes on, with shop and ads, although %s throws',
  (broken) => {
    const prepare = () => {
      const { callNative } = globalThis.AndroidNative!;
      globalThis.AndroidNative!.callNative = (method, record) => {
        if (method === broken) throw new Error('no such kit');
        callNative(method, record);
      };
    };
    const errors = collectErrors(() => {
      startGame({ level: 12, coins: 300, hasAds: true, prepare });
      pass(10_000);
    });
    expect(errors).toEqual([expect.stringContaining('no such kit')]);
    expect(vandrel.user.gold).toBe(300);
    expect([connector.payments.getStatus(), connector.ads.getStatus()]).toEqual(['connected', 'connected']);
  },
);

test('a store that fails for a while has the page say so, and then the start goes on', () => {
  const told: string[] = [];
  const errors = collectErrors(() =>
    startGame({
      level: 12,
      coins: 300,
      prepare: ({ phone }) => {
        phone.react('LocalStoragePlugin.initialize', { code: 1, times: 5 });
        for (const event of ['connector:startFailed', 'connector:startResumed'])
          setTimeout(() => window.addEventListener(event, () => told.push(event)), 0);
      },
    }),
  );
  expect(errors).toEqual([expect.stringContaining('The app has not answered')]);
  expect(told).toEqual(['connector:startFailed', 'connector:startResumed']);
  expect(vandrel.user.gold).toBe(300);
});
