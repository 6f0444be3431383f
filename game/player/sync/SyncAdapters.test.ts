import { expect, test } from 'vitest';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { SyncAdapters, type SyncTable } from './SyncAdapters';

/** Each opening of a gift is told anew. */
const SENDS_ITSELF: SyncTable[] = ['bonuses'];
const tables = (Object.keys(SyncAdapters) as SyncTable[]).filter(
  (name) => SyncAdapters[name]!.updateInfo && !SENDS_ITSELF.includes(name),
);

test.each(tables)("the server's own copy of %s is not sent back to it", (name) => {
  const app = startGame({ level: 20, stored: { quillery_boosters_counter: { 3: 2, 24: 2 } } });
  pass(2000);
  const copy = structuredClone(SyncAdapters[name]!.getInfo?.());
  app.sendTasks = [];
  SyncAdapters[name]!.updateInfo!(copy);
  expect(app.sendTasks).not.toContain(name);
});

test('what is missing in it is added, and sent', () => {
  const app = startGame({ level: 20 });
  app.sendTasks = [];
  SyncAdapters.boosters!.updateInfo!({ 3: 5 });
  expect([vandrel.boosters.data, app.sendTasks]).toEqual([{ 3: 5, 24: 1 }, ['boosters']]);
});
