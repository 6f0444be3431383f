import { vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

const findCup = () => vandrel.missionManager.findByType(vandrel.Mission.TYPE_KINGSCUP);

/** Whatever day it is. */
function startCup(details: { unlocked?: boolean }): void {
  const { missionManager, Mission } = vandrel;
  const cup = findCup();
  if (cup) missionManager.remove(cup);
  const finish = Date.now() + vandrel.parseInterval('50 hours');
  const started = Date.now() - vandrel.parseInterval('46 hours');
  missionManager.add(Mission.TYPE_KINGSCUP, { started, finish, result: 125, details });
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  KingsCupStartWindow: { prepare: () => startCup({}), args: () => [findCup()] },
  KingsCupWindow: { prepare: () => startCup({ unlocked: true }), args: () => [findCup()] },
};
