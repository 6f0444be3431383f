import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { whenAllInitialized } from '../../core/initialized';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { InitByFeature } from '../../core/startHooks';
import { Mission, PersonalBestBotAlgorithm, registerMission } from '../../missions';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { vandrel } from '../../vandrel';
import { KingsCupLevelsAdapter } from './KingsCupLevelsAdapter';
import { KingsCupLogic } from './KingsCupLogic';
import { KingsCupStartWindow } from './KingsCupStartWindow';
import './prizes';
import { KingsCupTableRowView, KingsCupVerticalTableRowView } from './rowViews';
import { describeKingsCupRules } from './welcome';

export { KingsCupButterfly } from './KingsCupButterfly';
export { KingsCupButterflyView } from './KingsCupButterflyView';
export type { KingsCupMission } from './KingsCupLogic';
export { KingsCupMarksView } from './KingsCupMarksView';
export { KingsCupWindow } from './KingsCupWindow';
export { describeKingsCupRules, KingsCupLevelsAdapter, KingsCupLogic, KingsCupStartWindow };

declare module '../../core/config' {
  interface Availables {
    KINGS_CUP_MISSION: Availability;
  }
}

/** For games with an extra bar. This one has none. */
export const KingsCupExtraBarIcon = { type: 'prefab', bundle: 'questsgroupicon', weight: 100002 } as const;

registerMission(Mission.TYPE_KINGSCUP, () => ({
  name: 'KingsCup',
  available: vandrel.config.availables.KINGS_CUP_MISSION,
  canStart: () => vandrel.config.features.includes('kingscup'),
  teaser: true,
  schedule: 'MON-FRI',
  semaphore: Mission.SEMAPHORE_ALWAYS,
  logic: KingsCupLogic,
  competition: {
    algo: PersonalBestBotAlgorithm,
    avgSpeed: 'kingscup',
    amount: [20, 30],
    forceCoef: [90, 120],
    prizeIconsBundle: 'kingscup_table',
  },
  prize: RewardsConfig.KingsCup,
  view: KingsCupStartWindow,
  startWindow: KingsCupStartWindow,
  guideWindow: describeKingsCupRules(),
  bundle: 'kingscup_window',
  levelBundles: ['kingscup_butterfly_game', 'reward_element'],
  collectIcon: bundles.tournament_icon?.frames.mission_kingscup_png,
  sideBarJson: bundles.sidebar?.jsons.kingscup_icon_json,
  sideBarPlace: false,
}));

addEntry(InitByFeature, 'kingscup', () => whenAllInitialized(KingsCupLevelsAdapter.SubscribeToEvents));

addEntry(InitByFeature, 'kingscup_tropicalui', () => {
  Object.assign(KingsCupLogic.ROW_VIEWS, { KingsCupTableRowView, KingsCupVerticalTableRowView });
});

const findKingsCup = () => vandrel.missionManager.findRunningMission(Mission.TYPE_KINGSCUP);

registerPlacement('kingsCupStart', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 1,
  filter: () => findKingsCup()?.logic.readyToUnlock,
  action() {
    const { logic } = findKingsCup()!;
    logic.readyToUnlock = false;
    logic.startCompetition();
  },
});
