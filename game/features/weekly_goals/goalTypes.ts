import { bundles } from '../../bundles/catalogue';
import type { Availability, Availables } from '../../core/config';
import type { GameEvents } from '../../core/GameEvents';
import type { Fields } from '../../core/records';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    WEEKLY_GOALS: Availability;
  }
}

/** Narrows what counts for a goal: a letter, a booster. */
export type GoalData = string | number;
export type TargetSpec = number | { random: readonly [least: number, most: number]; step?: number };
/** For all days, or one for each. */
type ByDay<T> = T | T[];

/** A row of the table of goals. */
export interface GoalType {
  /** Stored with the goals: it may never change. */
  id: number;
  name: string;
  event?: keyof GameEvents;
  /** What the event must say to count. */
  match?: Fields;
  /** The field of the event that is compared with a goal's data, and the placeholder of the title that shows it. */
  param?: string;
  /** The data is shown as it is, not through a text. */
  rawParam?: boolean;
  values?: readonly GoalData[];
  /** By language or "default". Values at the same place stand for each other. */
  localizedValues?: Record<string, readonly GoalData[]>;
  /** The target. It counts from Monday on, whichever day the goal belongs to. */
  generate?: ByDay<TargetSpec>;
  reward?: ByDay<RewardRecord>;
  /** A frame of the bundle "weekly_goals", or one for each data value. */
  icon?: string | Record<GoalData, string>;
  /** The name of an action in `WeeklyGoal.HINTS`. */
  hint?: string;
  /** The name of a feature. */
  require?: string;
  available?: keyof Availables;
  excludeTypes?: readonly string[];
  days?: readonly number[];
  /** Offered on every day on which it may be. */
  constant?: boolean;
  /** Offered on one day, drawn at the start of the week. */
  once?: boolean;
}

/** In the order of their ids, on which the draws depend. */
export function readGoalTypes(): GoalType[] {
  return Object.entries(bundles.weekly_goals_config?.jsons ?? {})
    .filter(([key]) => key.startsWith('weekly_goals_config_'))
    .flatMap(([, item]) => item!.getJson() as GoalType[])
    .sort((a, b) => a.id - b.id);
}

export function ofDay<T>(value: ByDay<T> | undefined, day: number): T | undefined {
  return Array.isArray(value) ? value[day] : value;
}

/** In the player's language. Undefined for a type whose goals have no data. */
export function getValues({ localizedValues, values }: GoalType): readonly GoalData[] | undefined {
  if (!localizedValues) return values;
  return localizedValues[vandrel.settings.language] ?? localizedValues.default ?? [];
}

/** What a value that was drawn in any language means in the player's present one. */
export function localizeData(type: GoalType, data?: GoalData): GoalData | undefined {
  const own = getValues(type);
  if (!type.localizedValues || !own?.length || data === undefined) return data;
  const origin = Object.values(type.localizedValues).find((list) => list.includes(data));
  return origin ? own[origin.indexOf(data) % own.length] : data;
}
