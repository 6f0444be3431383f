import { randomUUID } from 'node:crypto';
import { Action, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { checkId } from './profiles';
import { ACCEPTED, route, type Service, succeed } from './Service';

const TYPES = {
  'a gift of 10 coins': 13,
  'asks for coins': 12,
  'asks for help': 9,
  'help: 10 coins': 10,
  'help when stuck: 50 coins': 14,
  'asks for a life': 0,
  'a life': 1,
  'asks for a star': 2,
  'a star': 3,
  'asks for help: a life': 4,
  'help: a life': 5,
  'asks for help: a star': 6,
  'help: a star': 7,
  'a unit': 15,
};
type Kind = keyof typeof TYPES;

interface Request {
  from: string;
  to: string;
  type: number;
}

/**
 * A box of favours and gifts for each player. The game only ever answers: the first request is planted here.
 *
 * On a developer's machine all players are friends. Elsewhere strangers would send coins to each other: a real server
 * asks the social network about sender and receiver, and delivers nothing between two who are no friends.
 */
export function requests(servers: MakersServers) {
  const store = servers.openStore<Request>('requests');
  const listBox = (user: string) =>
    store.list().flatMap(([id, { from, to, type }]) => (to === user ? [{ id, from, type }] : []));

  /** False for a double: the same from the same sender is still waiting. */
  function deliver({ from, to, type }: Request): boolean {
    if (listBox(to).some((other) => other.from === from && other.type === type)) return false;
    store.set(randomUUID(), { from, to, type });
    return true;
  }

  const kind = Object.keys(TYPES) as Kind[];
  return {
    title: 'Friend requests, fetched at a start or a return',
    controls: {
      plant: new Action('Send', { from: 'player', to: 'player', kind }, ({ from, to, kind }) => {
        deliver({ from, to, type: TYPES[kind] });
      }),
      waiting: new Listing('Waiting', () => store.list().map(([, request]) => request)),
    },
    listBox,
    routes: [
      route('GET /requests/quillery/:user', ({ user }) => succeed(listBox(user))),
      route('POST /requests/quillery/:user', ({ user }, { json }) => {
        const { toUserId, type } = json<{ toUserId: string; type: number }>();
        if (!Object.values(TYPES).includes(type)) throw new Error('No such request.');
        return deliver({ from: checkId(user), to: checkId(toUserId), type }) ? succeed(true) : ACCEPTED;
      }),
      route('DELETE /requests/:id', ({ id }) => {
        const isFound = store.get(id) !== undefined;
        store.delete(id);
        return succeed(isFound);
      }),
    ],
  } satisfies Service;
}
