/*
 * Starts a game at level 6, hands the tracker a cross id and looks at the shared record and the
 * logged events. The planted record decides whether the id leads to a known project.
 */
import { expect, test } from 'vitest';
import { listLogged } from '../../player/stats/testing/events';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

const crossId = '../odd id';
/**
 * Masks by level: bit 2 gives 4, bit 4 gives 16, and the final task's bit 7 gives 128. At level 6
 * the first alone is set.
 */
const LEVEL_TASKS = { 3: 1 << 2, 10: 1 << 4, final: 1 << 7 };

function arrive(isPlanted: boolean) {
  const app = startGame({ level: 6 });
  if (isPlanted) app.servers.services.promoTasks.controls.plant.run({ crossId, projectId: 'pelmora' });
  vandrel.rewardedPromoTracker!.parsePayload({ crossId });
  pass(3000);
  return app;
}

test('tasks that are done reach the shared record, and neither they nor the arrival count twice', () => {
  const app = arrive(true);
  const completed = app.servers.services.promoTasks.read(crossId)!.completed as number;
  expect(Object.values(LEVEL_TASKS).map((mask) => Boolean(completed & mask))).toEqual([true, false, false]);
  expect(listLogged(app, /^cpromo_(arrive_1|completed-pelmora-2)$/)).toHaveLength(2);
  app.restart();
  // Emptied so that the last check sees just what the restart logs.
  app.events.length = 0;
  pass(3000);
  expect(vandrel.rewardedPromoTracker!.isActive()).toBe(true);
  expect(listLogged(app, /^cpromo_/)).toEqual([]);
});

test('a cross id without a known project is forgotten', () => {
  arrive(false);
  expect(vandrel.rewardedPromoTracker!.crossId).toBeUndefined();
});
