import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { whenAllInitialized } from '../../core/initialized';
import { MISSION_TYPES } from '../../core/missionTypes';
import { InitByFeature } from '../../core/startHooks';
import { Mission, PersonalBestBotAlgorithm, registerMission } from '../../missions';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import { LightningRushLevelsAdapter } from './LightningRushLevelsAdapter';
import { LightningRushLogic } from './LightningRushLogic';
import { LightningRushStartWindow } from './LightningRushStartWindow';
import { LightningRushTutorial } from './LightningRushTutorial';

export type { LightningRush } from './LightningRushLogic';
export { LightningRushMarksView } from './LightningRushMarksView';
export { LightningRushWindow } from './LightningRushWindow';
export { LightningRushLevelsAdapter, LightningRushLogic, LightningRushStartWindow, LightningRushTutorial };

declare module '../../core/config' {
  interface Availables {
    LIGHTNING_RUSH_MISSION: Availability;
  }
}

RewardsConfig.LightningRush = [
  { boosters: { cheap: 1, medium: 1, expensive: 1, before_cheap: 1, before_medium: 1, before_expensive: 1 } },
];
// A game without lives gives its cheapest booster in their place.
RewardsConfig.LightingRushWelcomeBonus = { unlimitedLives: '1 hour' };
RewardsConfig.LightningRushOffer = { hard: 1400, boosters: { cheap: 2, medium: 1 } };

registerMission(MISSION_TYPES.TYPE_LIGHTNING_RUSH, () => ({
  name: 'LightningRush',
  available: vandrel.config.availables.LIGHTNING_RUSH_MISSION,
  canStart: () => vandrel.config.features.includes('lighting_rush'),
  teaser: true,
  schedule: 'MON-FRI',
  semaphore: Mission.SEMAPHORE_ALWAYS,
  logic: LightningRushLogic,
  competition: {
    algo: PersonalBestBotAlgorithm,
    speedType: PersonalBestBotAlgorithm.SpeedType.PerMinute,
    avgSpeed: 'lightning',
    amount: 4,
    forceCoef: [90, 120],
  },
  prize: RewardsConfig.LightningRush,
  view: LightningRushStartWindow,
  startWindow: LightningRushStartWindow,
  guideWindow: { name: 'LightningRushGuideWindow', bundle: bundles.lightning_rush_guide_window },
  bundle: 'lighting_rush',
  levelBundles: ['reward_element'],
  collectIcon: bundles.tournament_icon?.frames.lighting_rush_icon,
  sideBarJson: bundles.sidebar?.jsons.lighting_rush_icon_json,
}));

addEntry(InitByFeature, 'lighting_rush', () => {
  vandrel.tutorial.register(LightningRushTutorial());
  whenAllInitialized(LightningRushLevelsAdapter.SubscribeToEvents);
});
