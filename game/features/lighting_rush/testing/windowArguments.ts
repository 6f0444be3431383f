import { vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

const find = () => vandrel.missionManager.findByType(vandrel.Mission.TYPE_LIGHTNING_RUSH);

/** On any day of the week: its end is its own. */
function add(details = {}, result = 0): void {
  const { missionManager, Mission } = vandrel;
  const old = find();
  if (old) missionManager.remove(old);
  const now = Date.now();
  missionManager.add(Mission.TYPE_LIGHTNING_RUSH, {
    started: now,
    finish: now + 1e8,
    result,
    details,
  } as never);
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  LightningRushStartWindow: { prepare: () => add(), args: () => [find()] },
  LightningRushWindow: {
    prepare: () => add({ state: 1, start: Date.now() - 1e6, day: new Date().getDate() }, 34),
    args: () => [find()],
  },
};
