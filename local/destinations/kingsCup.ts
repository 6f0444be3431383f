/*
 * Describes the stored kings cup, for its own two entries and for other files that run it beside
 * other missions. The argument decides whether the player is still to be invited or already takes
 * part.
 */
import { MISSION_TYPES } from '../../game/core/missionTypes';
import type { Destination } from '../Setup';

/** The stored cup of this week. With points the player has just joined it. */
export function describeKingsCup(points?: number) {
  const now = Date.now();
  // Compared with undefined because 0 points also means joined: describeKingsCup(0) gives
  // needStart false and unlocked details.
  const isJoined = points !== undefined;
  return {
    type: MISSION_TYPES.TYPE_KINGSCUP,
    started: now,
    result: points ?? 0,
    details: isJoined ? { unlocked: true, start: now } : {},
    needStart: !isJoined,
  };
}

const player = { level: 26, weekday: 'monday' } as const;

export const kingsCup = {
  'kings-cup': {
    ...player,
    title: 'Kings cup: the invitation',
    hint: 'Win a level to join',
    stored: () => ({ quillery_missions: [describeKingsCup()] }),
  },
  'kings-cup-lead': {
    ...player,
    title: 'Kings cup: far in the lead',
    hint: 'Catch butterflies in a level, or move the clock to Friday for the prize',
    stored: () => ({ quillery_missions: [describeKingsCup(400)] }),
  },
} satisfies Record<string, Destination>;
