import { shape, type ValueOf } from '../../core/shapes';
import type { GoalData } from './goalTypes';

export type StoredGoal = [type: number, target: number, collected: 0 | 1, data?: GoalData];

/** A goal's day is told by its place in the stored list. This holds the place of one that is missing. */
export const NO_GOAL: StoredGoal = [-1, 0, 0];

export function isStoredGoal(value: unknown): value is StoredGoal {
  return Array.isArray(value) && Number.isInteger(value[0]) && Number.isInteger(value[1]) && value[1] > 0;
}

export const GOALS_RECORD = shape.record({
  // Judged one by one later: leaving a damaged one out here would move the others.
  goals: shape.list(shape.unknown()),
  progress: shape.table(shape.amount()),
  week: shape.count(0),
  points: shape.amount(0),
  /** A bit for each threshold that was paid. */
  collected: shape.count(),
  loginDay: shape.number(),
});

export type GoalsRecord = ValueOf<typeof GOALS_RECORD>;

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    weeklygoals: GoalsRecord;
  }
}
