/*
 * Registers the feature's components with the prefab system and takes them out again, with one
 * shared list so that both steps cover the same classes.
 */
import { Prefab } from '#game';
import { WeeklyGoalsBarController, WeeklyGoalsBarPropertySource } from './bar';
import { WeeklyGoalsFlagBehavior, WeeklyGoalsFlagController, WeeklyGoalsFlagPropertySource } from './flag';
import { WeeklyGoalRowBehavior, WeeklyGoalRowController } from './row';
import { WeeklyGoalRowPropertySource } from './WeeklyGoalRowPropertySource';
import { WeeklyGoalsWindowController, WeeklyGoalsWindowPropertySource } from './window';

/**
 * The keys are the class names, and the prefabs refer to components by these strings, so a renamed
 * class needs the same change there.
 */
const components = {
  WeeklyGoalRowController,
  WeeklyGoalRowBehavior,
  WeeklyGoalRowPropertySource,
  WeeklyGoalsFlagPropertySource,
  WeeklyGoalsFlagController,
  WeeklyGoalsFlagBehavior,
  WeeklyGoalsBarPropertySource,
  WeeklyGoalsBarController,
  WeeklyGoalsWindowPropertySource,
  WeeklyGoalsWindowController,
};

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
