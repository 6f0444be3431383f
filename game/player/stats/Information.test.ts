import { beforeEach, expect, test } from 'vitest';
import { type App, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

let app: App;

beforeEach(() => {
  app = startGame();
  // What start-up tells of the device.
  wait();
  app.requests.length = 0;
});

const wait = () => pass(6500);
const posts = () =>
  app.requests
    .filter(({ path }) => path.includes('/info/'))
    .map(({ path, body }) => [path, JSON.parse(body!)]);
const post = (facts: object) => [
  `/quillery-rest/info/${connector.platform.getUserID()}`,
  expect.objectContaining(facts),
];

test('changes are gathered, and a fact that stays the same is not sent again', () => {
  vandrel.info.setKeyValue('email', 'a@b.c');
  vandrel.info.setKeyValue('texture', 4096);
  wait();
  vandrel.info.setKeyValue('email', 'a@b.c');
  wait();
  vandrel.info.onChangeUserId();
  wait();
  const all = post({ email: 'a@b.c', texture: 4096 });
  expect(posts()).toEqual([all, all]);
});

test('what the server has not taken is sent later, also by the next run', () => {
  app.isOnline = false;
  vandrel.info.setKeyValue('email', 'a@b.c');
  wait();
  app.isOnline = true;
  app.restart();
  wait();
  vandrel.dataLoader.processSaveQueue();
  expect(posts()).toEqual([post({ email: 'a@b.c' })]);
  app.restart();
  wait();
  expect([posts(), vandrel.info.getValue('email')]).toEqual([[], 'a@b.c']);
});
