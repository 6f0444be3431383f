import { Listing } from '../controls';
import { makeUpPlayer } from './bots';
import type { MakersServers } from './MakersServers';
import { isGuest, type Profile, publish } from './profiles';
import { ACCEPTED, route, type Service, succeed } from './Service';

/** A league's ratings lie above one of them and reach up to the next. */
const BORDERS = [0, 30, 60, 100, 200, 500, 1000, 3000];
const MADE_UP_PLAYERS = 24;

type Leader = Profile & { rating: number };

/** Seven lists of made-up players. A local player stands in the one to which they have posted last. */
export function leagues(servers: MakersServers) {
  const store = servers.openStore<{ leagueId: string; leader: Leader }>('leagues');

  function listLeague(id: string): Leader[] {
    const league = Number(/^quillery_([0-6])$/.exec(id)?.[1]);
    if (Number.isNaN(league)) return [];
    const [low, high] = [BORDERS[league]!, BORDERS[league + 1]!];
    const madeUp = Array.from({ length: MADE_UP_PLAYERS }, (_, index) => ({
      ...makeUpPlayer(servers, league * MADE_UP_PLAYERS + index),
      rating: high - Math.floor(((high - low) * index) / MADE_UP_PLAYERS),
    }));
    const local = store.list().flatMap(([, { leagueId, leader }]) => (leagueId === id ? [leader] : []));
    return [...madeUp, ...local].sort((one, other) => other.rating - one.rating);
  }

  return {
    title: 'Leagues',
    controls: {
      ratings: new Listing('Posted ratings', () =>
        store.list().map(([, { leagueId, leader }]) => `${leader.name}: ${leader.rating} in ${leagueId}`),
      ),
    },
    routes: [
      route('POST /leagues/:leagueId', ({ leagueId }, { json }) => {
        const { id, name, avatar, rating } = json<Leader>();
        if (!isGuest(id)) {
          store.set(id, {
            leagueId,
            leader: publish(servers, { id, name, avatar, rating: Number(rating) || 0 }),
          });
        }
        return ACCEPTED;
      }),
      route('GET /leagues', (_parts, { query }) =>
        succeed((query.get('ids') ?? '').split(',').map(listLeague)),
      ),
    ],
  } satisfies Service;
}
