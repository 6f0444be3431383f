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
