/*
 * Describes the stored lightning rush and sets up its start, its end and its meeting with the
 * kings cup. The missions that are not meant to run are stored as just ended.
 */
import { MISSION_TYPES } from '../../game/core/missionTypes';
import { describeEndedMissions } from '../describePlayer';
import type { Destination } from '../Setup';
import { describeKingsCup } from './kingsCup';

const MINUTE_MS = 60_000;

/** The stored mission of this week, with a tournament that began so many minutes ago. */
export function describeRush(minutes?: number, result = 0) {
  const now = Date.now();
  // Without minutes there is no tournament yet, and needStart is true. With 59, start lies 59 *
  // 60,000 = 3,540,000 ms back, a minute short of the hour.
  const details =
    minutes === undefined ? {} : { state: 1, day: new Date().getDate(), start: now - minutes * MINUTE_MS };
  return {
    type: MISSION_TYPES.TYPE_LIGHTNING_RUSH,
    started: now,
    result,
    details,
    needStart: minutes === undefined,
  };
}

/** No other mission starts meanwhile. */
function storeMissions(...running: { type: number }[]) {
  // A type must not be listed both as running and as ended. With the cup and the rush running,
  // only the treasure search and the old bank stay among the ended.
  const others = describeEndedMissions().filter(({ type }) => !running.some((one) => one.type === type));
  return { quillery_missions: [...running, ...others] };
}

const player = { level: 32, weekday: 'monday' } as const;

export const lightningRush = {
  'lightning-rush': {
    ...player,
    title: 'Lightning rush: the start',
    hint: 'Tap the bolt at the side, start the hour and win levels',
    stored: () => storeMissions(describeRush()),
  },
  'lightning-rush-prize': {
    ...player,
    title: 'Lightning rush: in the lead, a minute before the end',
    hint: 'Tap the bolt at the side',
    stored: () => storeMissions(describeRush(59, 160)),
  },
  'both-races': {
    ...player,
    title: 'Lightning rush and kings cup on one board',
    hint: 'Open the level',
    stored: () => storeMissions(describeKingsCup(0), describeRush(0)),
  },
} satisfies Record<string, Destination>;
