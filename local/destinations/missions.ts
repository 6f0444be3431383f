/*
 * Builds a race that no configuration holds: it registers the data of a mission under a number of
 * its own, initializes the missions, then adds it by that number.
 */
import type { Destination } from '../Setup';

export const missions = {
  'sample-race': {
    title: 'A race against bots',
    hint: 'Tap the butterfly at the side. The race ends in three minutes and pays by place',
    level: 20,
    arrive() {
      const { Mission, missionManager, bundles } = vandrel;
      const type = 900;
      // The key holds the name given below, Sample, so the two have to change together.
      vandrel.Messages.getDictionary('ui')!['Missions.Sample.Title'] = 'Beach Race';
      vandrel.registerMission(type, () => ({
        ...vandrel.BaseMissionData(),
        name: 'Sample',
        duration: '3 minutes',
        oneShot: true,
        sideBarJson: bundles.sidebar!.jsons.kingscup_icon_json,
        sideBarPlace: true,
        finishWindow: vandrel.MissionWindow,
        competition: {
          amount: [20, 30],
          algo: vandrel.PersonalBestBotAlgorithm,
          avgSpeed: 'lightning',
          speedType: 'per_minute',
          forceCoef: [200, 1200],
        },
      }));
      // Comes after the registration, so that type 900 is known by then.
      Mission.initialize();
      missionManager.add(type).update(40);
    },
  },
} satisfies Record<string, Destination>;
