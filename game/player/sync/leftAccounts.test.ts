import { expect, test } from 'vitest';
import {
  acceptConflict,
  look,
  SEND_PATH,
  SYNC_MS,
  signInAs,
  startSignedIn,
} from '../../system/progress/testing/phones';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

test('an account of which the server has nothing but a session finds its progress on the phone', () => {
  const app = startSignedIn({ level: 20, coins: 100 });
  app.servers.faults.add({ kind: 'cut', path: SEND_PATH, times: Infinity });
  signInAs(app, 'bob');
  pass(SYNC_MS);
  vandrel.user.incPhysicalLevel();
  signInAs(app, 'anna');
  pass(SYNC_MS);
  vandrel.user.earnHard('other', 50);
  app.servers.faults.clear();
  signInAs(app, 'bob');
  pass(SYNC_MS);
  acceptConflict(app);
  expect([look().level, look().coins]).toEqual([21, 100]);
});
