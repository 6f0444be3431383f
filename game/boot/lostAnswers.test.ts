import { expect, test } from 'vitest';
import { startGame } from '../testing/startGame';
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
