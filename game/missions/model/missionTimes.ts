import { DAY_MS, parseInterval, withoutFuture } from '../../core/intervals';
import {
  findWeekdayRange,
  parseWeekdayRange,
  type Schedule,
  type ScheduleWindow,
} from '../../core/schedules';
import { vandrel } from '../../vandrel';
import type { Mission } from './Mission';

/** Whoever joins late has missed the beginning: a mission starts with its window or event. */
export function calcStart({ schedule, feature, duration }: Mission): number {
  if (schedule) return parseWeekdayRange(schedule).startDate.getTime();
  const event = feature && !duration ? vandrel.eventManager.getFeatureEvent(feature) : undefined;
  return event?.getStartTime() ?? Date.now();
}

/** Begun on a clock that was ahead, a mission would last until that date. */
export function limitStart(mission: Mission, started = mission.started): number {
  return mission.schedule ? Math.min(started, calcStart(mission)) : withoutFuture(started);
}

/** The end of the event that it belongs to: for a stored mission, the one whose start is nearer to its own. */
export function calcEventFinish({ feature = '', started }: Mission, isNew: boolean): number {
  const { eventManager } = vandrel;
  const current = eventManager.getFeatureEvent(feature);
  const last = isNew ? undefined : eventManager.getLastFeatureEvent(feature);
  const isOfLast = last && (!current || started <= (last.getStartTime() + current.getStartTime()) / 2);
  return (isOfLast ? last : current)?.finish.getTime() ?? Date.now();
}

/** 0 for a mission without an end. Unless `raw`, a race that still runs moves the end. */
export function calcFinish(mission: Mission, raw: boolean): number {
  const { feature, duration } = mission;
  if (feature && !duration) {
    if (mission.oncePerEvent) return mission.eventFinishTime ?? 0;
    const { eventManager } = vandrel;
    return (
      (
        eventManager.getFeatureEvent(feature) ?? eventManager.getLastFeatureEvent(feature)
      )?.finish.getTime() ?? 0
    );
  }
  if (mission.manualFinish) return 0;
  const finish = mission.finish ?? calcPlannedFinish(mission);
  const raceLeft = raw ? 0 : (mission.logic?.competitionTimeLeft?.() ?? 0);
  return raceLeft > 0 ? Math.max(finish, Date.now() + raceLeft) : finish;
}

function calcPlannedFinish({ schedule, started, duration }: Mission): number {
  if (schedule) return findOwnWindow(schedule, started)?.endDate.getTime() ?? started;
  return started + (duration ? parseInterval(duration) : 0);
}

/**
 * The window whose start is nearest to the mission's. They differ in another time zone: further west, Monday's
 * midnight is still Sunday, and a race without a window would end at its start, with the player ahead of all.
 */
function findOwnWindow(schedule: Schedule, started: number): ScheduleWindow | undefined {
  const [holding, coming] = [started, started + DAY_MS].map((time) => findWeekdayRange(schedule, time));
  if (!holding || !coming) return holding ?? coming;
  return started - holding.startDate.getTime() <= coming.startDate.getTime() - started ? holding : coming;
}
