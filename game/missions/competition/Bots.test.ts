import { expect, test } from 'vitest';
import { TYPES } from '../../player/store/storageKeys';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { BotProfile } from './Bots';

test('the server fills the pool with named profiles, each is given out once, and the rest outlives the app', () => {
  const app = startGame({ level: 20 });
  pass(1000);
  expect(vandrel.bots.getAmount()).toBe(50);
  app.isOnline = false;
  const taken = [...vandrel.bots.listBots(30), ...vandrel.bots.listBots(5)];
  expect(new Set(taken.map(({ id }) => id)).size).toBe(35);
  expect(app.servers.answer({ method: 'GET', path: taken[0]!.avatar! }).svg).toContain('<svg');
  pass(2000);
  app.restart();
  expect(vandrel.bots.getAmount()).toBe(15);
});

test('fill-ins get the first profiles that come, the last one first', () => {
  const app = startGame({ level: 20, isOnline: false });
  const fakes = vandrel.bots.listBots(4);
  expect(fakes.map(({ name }) => name)).toEqual(['Sophia', 'James', 'Emily', 'Michael']);
  const replaced: BotProfile[] = [];
  vandrel.bots.on('updateBotInfo', (profile) => replaced.push(profile));
  pass(20_000);
  app.isOnline = true;
  vandrel.bots.reload();
  pass(1000);
  expect(replaced.map(({ id }) => id)).toEqual(fakes.map(({ id }) => id).reverse());
  expect(vandrel.bots.getAmount()).toBe(46);
});

test('long profiles do not fill the phone, and lose no half of a character', () => {
  const app = startGame({ level: 20 });
  pass(1000);
  const nameWith = (flags: number) => `Ann${'🇩🇪'.repeat(flags)}`;
  const profile = { id: 'ann', name: nameWith(9000), avatar: `https://photos.test/${'a'.repeat(50_000)}` };
  app.servers.faults.add({ kind: 'lie', path: '/bots', body: JSON.stringify([profile]) });
  vandrel.bots.reload();
  pass(2000);
  expect(vandrel.dataLoader.load(TYPES.COMPETITION_PLAYERS)).toEqual([{ id: 'ann', name: nameWith(24) }]);
});

test('the player is not their own opponent, and neither is somebody without a name', () => {
  const app = startGame({ level: 20 });
  pass(1000);
  const ann = { id: 'ann', name: 'Ann' };
  const answer = [{ id: connector.platform.getUserID(), name: 'Me' }, { id: 'nameless' }, ann];
  app.servers.faults.add({ kind: 'lie', path: '/bots', body: JSON.stringify(answer) });
  vandrel.bots.reload();
  pass(1000);
  expect(vandrel.bots.bots).toEqual([ann]);
});

test('a guest who signs in does not meet the account among the opponents that came before', () => {
  const app = startGame({ level: 20 });
  const profile = { id: 'android_100000000000000000001', name: 'Robin', avatar: '#avatars/avatar_owl' };
  app.servers.answer({ method: 'POST', path: '/bots', body: JSON.stringify(profile) });
  vandrel.bots.reload();
  pass(1000);
  const hasRobin = () => vandrel.bots.bots.some(({ name }) => name === 'Robin');
  const before = hasRobin();
  app.phone.plugins.androidSocial.signIn.controls.outcome.set('own account');
  connector.social.loginCallback(() => {}, { source: 'android' });
  pass(5000);
  expect([connector.platform.getUserID(), before, hasRobin()]).toEqual([profile.id, true, false]);
});
