import { expect, test } from 'vitest';
import { collectErrors, pass } from '../../testing/startGame';
import { CorruptedWindow } from './CorruptedWindow';
import { findConflict, SYNC_MS, signInAs, startSignedIn, userId } from './testing/phones';

const ANNA = 'android_200000000000002998944';
const FURTHER = { users: { episode: 2, level: 3, progress: 0, gold: 900 } };

test.each([
  ['has a progress of its own', FURTHER],
  ['has none', undefined],
])('whoever signs in behind the notice about a damaged save and %s gets no error after it', (_, copy) => {
  const app = startSignedIn({ level: 18, coins: 150 });
  const { progress } = app.servers.services;
  progress.plant(userId(), FURTHER);
  if (copy) progress.plant(ANNA, copy);
  const { appStore } = app.phone;
  appStore.set('quillery', appStore.get('quillery')!.replace('"gold":150', '"gold":99999'));
  app.restart();
  pass(SYNC_MS);
  expect(app.window).toBeInstanceOf(CorruptedWindow);
  const errors = collectErrors(() => {
    signInAs(app, 'anna');
    pass(SYNC_MS);
    app.closeWindow();
    pass(SYNC_MS);
  });
  expect([errors, Boolean(findConflict(app))]).toEqual([[], Boolean(copy)]);
});
