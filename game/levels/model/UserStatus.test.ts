import { expect, test } from 'vitest';
import { Timeouts } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import { UserStatus } from './UserStatus';

test('a player who does nothing is reminded again and again, until the level ends', () => {
  const environment = { isSceneWithPreview: () => false };
  Object.assign(vandrel, { timeouts: new Timeouts(), environment });
  const status = new UserStatus();
  let time = 0;
  const reminders: number[] = [];
  status.on('inactive_extra_short', () => reminders.push(time));
  status.initTimeouts();
  for (time = 0; time < 20; time++) {
    vandrel.timeouts.update(1);
    if (time === 7) status.reportUserAction();
    if (time === 15) status.destructor();
  }
  expect(reminders).toEqual([3, 6, 11, 14]);
});
