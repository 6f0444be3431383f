/*
 * Sets up a level 80 player with four missions running together, two built by the helpers of the
 * cup and the rush and two written out here.
 */
import { MISSION_TYPES } from '../../game/core/missionTypes';
import { BANKS } from '../describePlayer';
import type { Destination } from '../Setup';
import { describeKingsCup } from './kingsCup';
import { describeRush } from './lightningRush';

export const allEvents = {
  'all-events': {
    title: 'All events running',
    level: 80,
    registeredDaysAgo: 30,
    weekday: 'monday',
    // The cup is joined with 20 points and the rush began zero minutes ago, so neither has
    // needStart set.
    stored() {
      const started = Date.now();
      return {
        quillery_missions: [
          describeKingsCup(20),
          describeRush(0),
          { type: MISSION_TYPES.TYPE_TREASURE_SEARCH, started, result: 0, currency: 3 },
          { type: BANKS.old, started, result: 100, details: { level: 0, amount: 100 } },
        ],
      };
    },
  },
} satisfies Record<string, Destination>;
