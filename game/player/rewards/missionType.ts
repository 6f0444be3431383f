/*
 * Adds the reward kind for mission points, whose value names a mission type and an amount. parse
 * keeps only entries with a running mission, and receive looks the mission up again, books the
 * points and returns the function that shows them later. Entries are collected side by side in a
 * list, which parse accepts as well as a single value.
 */
import { toArray } from '../../core/lists';
import { MISSION_TYPES } from '../../core/missionTypes';
import { vandrel } from '../../vandrel';
import { Reward } from './Reward';
import { RewardType } from './RewardType';
import { registerReward } from './RewardTypes';

/** Points for a mission that the player takes part in. */
export interface MissionValue {
  missionType: number | string;
  amount: number;
}

registerReward('mission', {
  icon: {},
  smallIcon: {},
  getIcon(value) {
    const { missionType } = value as MissionValue;
    // A picture put into the icon table by mission type wins over the mission's own. It is read
    // through `this`, so the method must be called on its descriptor.
    return this.icon![missionType] ?? vandrel.Mission.getCollectIcon(missionType);
  },
  getSmallIcon(value) {
    return this.smallIcon![(value as MissionValue).missionType];
  },
  getTarget(value, { withoutSidebar }) {
    return withoutSidebar ? undefined : `mission${(value as MissionValue).missionType}`;
  },
  // For this mission type 25 points send 3 icons, 12 send 2, 5 send 1 and 0 none; other types use
  // the general rule.
  getFlyingAmount(amount, value) {
    if (Number((value as MissionValue).missionType) !== MISSION_TYPES.TYPE_KINGSCUP) {
      return RewardType.prototype.getFlyingAmount(amount);
    }
    if (amount >= 20) return 3;
    return amount >= 10 ? 2 : Math.min(amount, 1);
  },
  parse(value, options) {
    const values = toArray(value as MissionValue | MissionValue[]);
    const running = values.filter(({ missionType }) =>
      vandrel.missionManager.findRunningMission(missionType),
    );
    return running.map((entry) => new Reward('mission', entry, options));
  },
  receive(value: unknown) {
    const { missionType, amount } = value as MissionValue;
    const mission = vandrel.missionManager.findRunningMission(missionType);
    // The mission may have ended since parse, and then nothing is booked or shown.
    if (!mission) return undefined;
    if (mission.isTreasureSearchMission())
      vandrel.missionManager.dispatchEvent(mission, value as MissionValue);
    else mission.update(amount, undefined, true);
    mission.logEvent(vandrel.Mission.EVENTS.MISSION_POINTS, { value: amount });
    // Keeps a second call of the returned function from showing the points again.
    let isShown = false;
    return () => {
      if (!isShown) mission.onUpdateMission(amount);
      isShown = true;
    };
  },
  /** Entries side by side: added up, two of one type would name a type that does not exist. */
  sumValues(value, sum) {
    // The sum is undefined for the first entry, and toArray lets either side be a single value or
    // a list.
    return [...toArray((sum ?? []) as MissionValue[]), ...toArray(value as MissionValue[])];
  },
});
