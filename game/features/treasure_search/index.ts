/*
 * Joins the feature to the rest of the game: it re-exports the public parts, sets the reward icon
 * and registers the mission and its tutorial. The mission's entry ties the logic to the windows,
 * and one window serves as view, start and nudge.
 */
import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import type { Availability } from '../../core/config';
import { InitByFeature } from '../../core/startHooks';
import { Mission, registerMission } from '../../missions';
import { RewardTypes } from '../../player/rewards/RewardTypes';
import { vandrel } from '../../vandrel';
import { TreasureSearchLastChanceWindow } from './TreasureSearchLastChanceWindow';
import { TreasureSearchMissionLogic } from './TreasureSearchMissionLogic';
import { TreasureSearchTutorial } from './TreasureSearchTutorial';
import { TreasureSearchWindow } from './TreasureSearchWindow';

export { MissionLastChanceWindow } from './MissionLastChanceWindow';
export type { Cell as TreasureCell, ItemKey as TreasureKey } from './stages';
export { type OpenedCell, type StageStep, TreasureSearch } from './TreasureSearch';
export type { TreasureSearchMission } from './TreasureSearchMissionLogic';
export type { TreasureSearchWindowNode } from './TreasureSearchWindow';
export {
  TreasureSearchLastChanceWindow,
  TreasureSearchMissionLogic,
  TreasureSearchTutorial,
  TreasureSearchWindow,
};

declare module '../../core/config' {
  interface Availables {
    TREASURE_SEARCH_MISSION: Availability;
  }
}

/**
 * The bundle may be absent, and then the icon is simply undefined.
 */
const shovel = bundles.reward_icons?.frames.reward_shovel_png;

RewardTypes.mission!.icon![Mission.TYPE_TREASURE_SEARCH] = shovel;

// The settings come from a function, so the config is read when that is called, not on import. Two
// shovels at a price of 1 pay for exactly the two taps of the tutorial. Without the
// mission_last_chance bundle there is no lastChanceView, and isMinigameReadyToFinish then ends the
// digging as soon as the mission stops running.
registerMission(Mission.TYPE_TREASURE_SEARCH, () => ({
  name: 'tsearch',
  available: vandrel.config.availables.TREASURE_SEARCH_MISSION,
  teaser: true,
  schedule: 'MON-FRI',
  semaphore: Mission.SEMAPHORE_ALWAYS,
  minigame: { price: 1 },
  startCurrency: 2,
  logic: TreasureSearchMissionLogic,
  bundle: 'treasuresearch',
  view: TreasureSearchWindow,
  startWindow: TreasureSearchWindow,
  nudgeWindow: TreasureSearchWindow,
  lastChanceView: bundles.mission_last_chance && TreasureSearchLastChanceWindow,
  guideWindow: { name: 'tsearchGuideWindow', bundle: bundles.tsearchguidewindow },
  tutorialScenario: TreasureSearchTutorial.name,
  collectIcon: shovel,
  sideBarJson: bundles.sidebar?.jsons.treasure_search_icon_json,
}));

// The tutorial is registered by a start hook and not while the modules load.
addEntry(InitByFeature, 'treasure_search', () => vandrel.tutorial.register(TreasureSearchTutorial));
