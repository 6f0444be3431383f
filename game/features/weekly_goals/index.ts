/*
 * Connects the weekly goals to the rest of the game and re-exports their public parts. Loading the
 * module registers a reward, a toolbar item, a sync table and a placement, and the start hook
 * creates the one `WeeklyGoals` object they share. They look it up in `vandrel` when they are
 * called, so they can be registered before it exists.
 */
import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { InitByFeature } from '../../core/startHooks';
import { registerToolbarItem } from '../../hud/toolbar';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { registerReward } from '../../player/rewards/RewardTypes';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import { WeeklyGoals } from './WeeklyGoals';
import { WeeklyGoalsToolbarItem } from './WeeklyGoalsToolbarItem';

export { calcRewardsLayout, type GoalRewardsStyle } from './calcRewardsLayout';
export { WeeklyGoal } from './WeeklyGoal';
export { WeeklyGoalsExtraBarIcon } from './WeeklyGoalsExtraBarIcon';
export { WeeklyGoalsWindow } from './WeeklyGoalsWindow';
export { WeeklyGoals, WeeklyGoalsToolbarItem };

RewardsConfig.WeeklyGoalPointsRewards = [
  { boosters: { before_cheap: 1 } },
  { boosters: { cheap: 1 } },
  { boosters: { before_medium: 1 }, stickers2BluePack: 1 },
  { boosters: { medium: 1 } },
  { boosters: { cheap: 1, medium: 1, expensive: 1 }, unlimitedLives: '60 minutes', stickers2RedPack: 1 },
];

// An amount that is not a number counts as 0. Without the weekly goals the points are dropped.
registerReward('weekly_goals_points', {
  getIcon: () => bundles.reward_icons?.frames.weekly_goal_points_png,
  receive(amount: unknown) {
    vandrel.weeklyGoals?.addPoints(Number(amount) || 0);
    return undefined;
  },
});

// Until this hook runs `vandrel.weeklyGoals` is not set from here, which is why the other
// callbacks use `?.`.
addEntry(InitByFeature, 'weekly_goals', () => {
  vandrel.weeklyGoals = new WeeklyGoals();
});

// Gives no item as long as there are no goals to show.
registerToolbarItem('WeeklyGoalsToolbarItem', () => {
  return vandrel.weeklyGoals && new WeeklyGoalsToolbarItem(vandrel.weeklyGoals);
});

// The record passes through the goals object in both directions. Without that object `getInfo`
// gives undefined and an incoming record is ignored.
registerSyncTable('weeklygoals', {
  blank: { goals: [], progress: {}, week: 0, points: 0 },
  getInfo: () => vandrel.weeklyGoals?.getInfo(),
  beforeUpdate: () => vandrel.weeklyGoals?.beforeUpdate(),
  updateInfo: (record) => vandrel.weeklyGoals?.updateInfo(record),
  afterUpdate: () => vandrel.weeklyGoals?.afterUpdate(),
});

registerPlacement('weeklyGoals', {
  type: TRIGGERS.FREE_FOCUS,
  throttled: true,
  // Passes only if the goals exist, and the `!` in `action` rests on that.
  filter() {
    const { weeklyGoals, environment, meta } = vandrel;
    const isOnMainMap = environment.isMainScene() && meta.selectedLocationId === meta.getMainLocationId();
    return isOnMainMap && weeklyGoals?.needShowStartWindow;
  },
  action: () => vandrel.weeklyGoals!.displayWindow(),
});
