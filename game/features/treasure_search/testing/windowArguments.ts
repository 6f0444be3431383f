/*
 * Supplies the window tests with a running mission, which both windows take as their argument.
 */
import { Mission, vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

const findMission = () => vandrel.missionManager.findByType(Mission.TYPE_TREASURE_SEARCH);

/** Running on any day of the week. */
const withMission = {
  prepare() {
    // A mission that is already there is kept, so a second call adds neither another one nor more
    // shovels.
    if (findMission()) return;
    Object.assign(vandrel.Missions[Mission.TYPE_TREASURE_SEARCH]!, {
      schedule: undefined,
      duration: '4 days',
      sideBarJson: false,
    });
    const mission = vandrel.missionManager.add(Mission.TYPE_TREASURE_SEARCH);
    mission.skipStartWindow();
    mission.updateCurrency(14);
  },
  // Looked up on each call, because the mission exists only after prepare.
  args: () => [findMission()],
};

export const WINDOW_ARGUMENTS: WindowArguments = {
  TreasureSearchWindow: withMission,
  TreasureSearchLastChanceWindow: withMission,
  MissionLastChanceWindow: 'Only a factory of windows, such as TreasureSearchLastChanceWindow',
};
