import { Listing } from '../controls';
import { makeUpPlayer } from './bots';
import type { MakersServers } from './MakersServers';
import { checkId, type Profile, publish, showTo, withoutCrowds } from './profiles';
import { ACCEPTED, route, type Service, succeed } from './Service';

/** A league's ratings lie above one of them and reach up to the next. */
const BORDERS = [0, 30, 60, 100, 200, 500, 1000, 3000];
const LEAGUES = BORDERS.length - 1;
const MADE_UP_PLAYERS = 24;
/** The page shows a hundred. */
const LONGEST_LIST = 150;
/** It is the number of a level. */
const HIGHEST_RATING = 100_000;

type Leader = Profile & { rating: number; sender?: string };

/** Its number; NaN for a league that does not exist. */
const parseLeague = (id: string): number => Number(/^quillery_([0-6])$/.exec(id)?.[1]);

/** Seven lists of made-up players. A local player stands in the one to which they have posted last. */
export function leagues(servers: MakersServers) {
  const store = servers.openStore<{ leagueId: string; leader: Leader }>('leagues');

  function listLeague(id: string): Leader[] {
    const league = parseLeague(id);
    if (Number.isNaN(league)) return [];
    const [low, high] = [BORDERS[league]!, BORDERS[league + 1]!];
    const madeUp = Array.from({ length: MADE_UP_PLAYERS }, (_, index) => ({
      ...makeUpPlayer(servers, league * MADE_UP_PLAYERS + index),
      rating: high - Math.floor(((high - low) * index) / MADE_UP_PLAYERS),
    }));
    const local = store.list().flatMap(([, { leagueId, leader }]) => (leagueId === id ? [leader] : []));
    const best: Leader[] = [...madeUp, ...local].sort((one, other) => other.rating - one.rating);
    return withoutCrowds(best).slice(0, LONGEST_LIST);
  }

  return {
    title: 'Leagues',
    controls: {
      ratings: new Listing('Posted ratings', () =>
        store.list().map(([, { leagueId, leader }]) => `${leader.name}: ${leader.rating} in ${leagueId}`),
      ),
    },
    routes: [
      route('POST /leagues/:leagueId', ({ leagueId }, { json, sender }) => {
        const { id, name, avatar, rating } = json<Leader>();
        const league = parseLeague(leagueId);
        const highest = league === LEAGUES - 1 ? HIGHEST_RATING : BORDERS[league + 1]!;
        const isPossible = Number.isInteger(rating) && rating >= 0 && rating <= highest;
        if (!isPossible) throw new Error('Nobody in this league has that rating.');
        const leader = publish(servers, { id, name, avatar, rating, sender });
        store.set(checkId(id), { leagueId, leader });
        return ACCEPTED;
      }),
      route('GET /leagues', (_parts, { query }) => {
        const ids = (query.get('ids') ?? '').split(',').slice(0, LEAGUES);
        return succeed(ids.map((id) => listLeague(id).map(showTo(servers, query.get('user')))));
      }),
    ],
  } satisfies Service;
}
