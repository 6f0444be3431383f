import { expect, onTestFinished, test } from 'vitest';
import { CloudStorage } from '../../../connector/core/cloud/CloudStorage';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

/** From the next start on, the phone has a cloud that answers after so long. */
function offerCloud(save: Map<string, string>, delayMs: number): void {
  CloudStorage.PLUGINS.android = class {
    connect = (done: (code: number) => void) => void setTimeout(() => done(connector.CODE_SUCCEED), delayMs);
    getItem = (key: string) => save.get(key);
    setItem = (key: string, text: string) => void save.set(key, text);
    removeItem = (key: string) => void save.delete(key);
    getData = (prefix: string) => Object.fromEntries([...save].filter(([key]) => key.startsWith(prefix)));
    clearData(prefix: string) {
      for (const key of Object.keys(this.getData(prefix))) save.delete(key);
    }
  };
}

const starts: [name: string, deviceLevel: number, gameDelayMs: number, level: number, mustReload: boolean][] =
  [
    ['the cloud is ahead, and the game is there to take it', 5, 0, 30, false],
    ['the cloud is ahead, and has answered before the game began', 5, 3000, 30, true],
    ['the device is ahead, and the cloud has answered before the game began', 40, 3000, 40, false],
  ];
test.each(starts)('%s', (_name, deviceLevel, gameDelayMs, level, mustReload) => {
  onTestFinished(() => void delete CloudStorage.PLUGINS.android);
  const app = startGame({ level: deviceLevel, gameDelayMs, isOnline: false });
  pass(3000);
  const cloud = new Map<string, string>();
  offerCloud(cloud, 500);
  startGame({ name: 'tablet', level: 30, isOnline: false });
  pass(3000);

  app.restart();
  app.showMap();
  expect([
    connector.cloudStorage.hasConflict(),
    vandrel.focusManager.focus === 'CloudConflictWindow',
  ]).toEqual([false, mustReload]);
  app.restart();
  expect(vandrel.user.getHumanReadableNumber()).toBe(level);
});
