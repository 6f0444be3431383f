import { Messages, vandrel } from '#game';
import type { WindowArguments } from '../../scenes/testing/windowTable';

const SAMPLE = 900;

export const WINDOW_ARGUMENTS: WindowArguments = {
  MissionWindow: {
    prepare() {
      if (vandrel.missionManager.findByType(SAMPLE)) return;
      Messages.getDictionary('ui')!['Missions.Sample.Title'] = 'Beach Race';
      vandrel.registerMission(SAMPLE, () => ({
        ...vandrel.BaseMissionData(),
        name: 'Sample',
        sideBarJson: false,
        competition: { amount: 20 },
      }));
      vandrel.Mission.initialize();
      vandrel.missionManager.add(SAMPLE).update(12);
    },
    args: () => [vandrel.missionManager.findByType(SAMPLE)],
  },
  ReplaceOldMissionWindow: () => ['main'],
};
