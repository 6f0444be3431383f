/*
 * Reports the weekly goals to the metrics: once for the day before, at both ends of a week, and
 * whenever a goal is reached. Apart from yesterday's, the events are stamped through
 * `calcDayEvent` with the day they concern, not with the moment of logging.
 */
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { calcDayEvent, calcDayIndex, DAYS_A_WEEK } from './calendar';
import type { WeeklyGoals } from './WeeklyGoals';

const LONGEST_NAME = 30;

export function logYesterday(goals: WeeklyGoals): void {
  const { playSession } = vandrel;
  const yesterday = new Date();
  // On the first of a month this gives day 0, which `Date` turns into the last day of the month
  // before.
  yesterday.setDate(yesterday.getDate() - 1);
  const [event, day] = [yesterday.getTime(), calcDayIndex(yesterday)];
  playSession.logEventOnce(vandrelEvents.WEEKLY_GOALS_AVAILABLE, { event });
  playSession.logEventOnce(vandrelEvents.WEEKLY_GOALS_FINISHED, {
    event,
    value: goals.calcFinishedGoals(day),
  });
  playSession.logEventOnce(vandrelEvents.WEEKLY_GOALS_UNCLAIMED, { event, value: goals.calcAllRewards(day) });
}

export function logWeekStart({ week }: WeeklyGoals): void {
  for (let day = 0; day < DAYS_A_WEEK; day++) {
    vandrel.metrics.logEvent(vandrelEvents.WEEKLY_GOALS_PLAYERS, { event: calcDayEvent(week, day) });
  }
}

export function logWeekEnd({ week, goals }: WeeklyGoals): void {
  const all = goals.flat();
  // `every` is true of an empty list, so a week without goals must be ruled out first.
  if (!all.length || !all.every((goal) => goal.isFinished())) return;
  const event = calcDayEvent(week, DAYS_A_WEEK - 1);
  vandrel.metrics.logEvent(vandrelEvents.WEEKLY_GOALS_DONE, { event });
  vandrel.metrics.logEvent(`${vandrelEvents.WEEKLY_GOALS_DONE}_dau`, { event });
}

/**
 * The day and the name become part of the event: MAKE_PURCHASE on day 2 ends in
 * `_2_make_purchase`. A type missing from the config leaves the name empty.
 */
export function logGoalReached({ week, config }: WeeklyGoals, day: number, type: number): void {
  const name = config[type]?.name.toLowerCase().slice(0, LONGEST_NAME) ?? '';
  vandrel.metrics.logEvent(`${vandrelEvents.WEEKLY_GOALS_COMPLETE_GOAL}_${day}_${name}`, {
    event: calcDayEvent(week, day),
  });
}
