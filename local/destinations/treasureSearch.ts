import { MISSION_TYPES } from '../../game/core/missionTypes';
import { describeEndedMissions } from '../describePlayer';
import type { Destination } from '../Setup';

const type = MISSION_TYPES.TYPE_TREASURE_SEARCH;
const DAY_MS = 86_400_000;

/** A search that began on this week's Monday. */
function describeSearch(record: {
  currency: number;
  result?: number;
  needStart?: true;
}): Record<string, unknown> {
  const monday = new Date(Date.now() - ((new Date().getDay() + 6) % 7) * DAY_MS).setHours(0, 0, 0, 0);
  const others = describeEndedMissions().filter((mission) => mission.type !== type);
  return {
    quillery_missions: [...others, { type, started: monday, result: 0, ...record }],
  };
}

export const treasureSearch = {
  'fishing-start': {
    title: 'The treasure search begins',
    hint: 'Follow the lesson, then win a level for more floats',
    level: 39,
    weekday: 'monday',
    stored: () => describeSearch({ currency: 2, needStart: true }),
  },
  fishing: {
    title: 'Floats for all five chests',
    level: 40,
    weekday: 'tuesday',
    stored: () => describeSearch({ currency: 151 }),
  },
  'fishing-last-chance': {
    title: 'The last chance of the treasure search',
    hint: 'Its time is over. Close the field',
    level: 40,
    weekday: 'friday',
    stored: () => describeSearch({ currency: 25, result: 1 }),
  },
} satisfies Record<string, Destination>;
