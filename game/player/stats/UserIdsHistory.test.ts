import { expect, test } from 'vitest';
import { type App, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

const sent = (app: App) =>
  app.requests.filter(({ path }) => path.includes('/useridshistory/')).map(({ body }) => body);

test('an earlier id is told to the server once, also from offline; a guest who has not played is not', () => {
  const app = startGame({ isOnline: false });
  for (const id of ['old', 'old', '__guest', connector.platform.getUserID()]) vandrel.userIdsHistory.add(id);
  pass(2000);
  app.isOnline = true;
  app.restart();
  pass(2000);
  expect(sent(app)).toEqual(['{"ids":["old"]}']);
  app.restart();
  expect(sent(app)).toEqual([]);
});
