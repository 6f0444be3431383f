import { readAs, shape } from '../../core/shapes';
import { type Participant, readParticipants } from '../../hud/tables';
import { vandrel } from '../../vandrel';

/** The highest rating of each league. The top one has none. */
export const LEVELS_BORDERS = [30, 60, 100, 200, 500, 1000, false] as const;
export const TOP_LIMIT = 100;

export interface Leader extends Participant {
  rating: number;
  league: number;
  you?: boolean;
}

const RESULT = shape.record({ rating: shape.count(0) });

export const getLeagueId = (league: number) => `${vandrel.config.name}_${league}`;

export const canAskForLeaders = () => !vandrel.flags.nomulti || Boolean(vandrel.config.importMode);

/** One list for each league, whatever the server has sent. */
export function readLeaders(reply: unknown): Leader[][] {
  const lists: unknown[] = Array.isArray(reply) ? reply : [];
  return LEVELS_BORDERS.map((_, league) =>
    readParticipants(lists[league], (entry) => ({ ...readAs(RESULT, entry), league })),
  );
}

/** The player stands only in their own league, with their own rating, and the list always reaches down to them. */
export function listTop(leaders: readonly Leader[], league: number, player: Leader): Leader[] {
  const others = leaders.filter(({ id }) => id !== player.id);
  if (league !== player.league) return others.slice(0, TOP_LIMIT);
  const all = [player, ...others].sort((one, other) => other.rating - one.rating);
  return all.slice(0, Math.max(TOP_LIMIT, all.indexOf(player) + 1));
}
