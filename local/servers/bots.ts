import { Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, route, type Service, succeed } from './Service';

interface Profile {
  id: string;
  name: string;
  avatar: string;
}

/** Profiles of signed-in players, lent to the made-up opponents of the others. */
export function bots(servers: MakersServers) {
  const store = servers.openStore<Profile>('bots');
  const listProfiles = () => store.list().map(([, profile]) => profile);
  return {
    title: 'Opponents',
    controls: { profiles: new Listing('Posted profiles', () => listProfiles().map(({ name }) => name)) },
    routes: [
      route('POST /bots', (_parts, { json }) => {
        const { id, name, avatar } = json<Profile>();
        store.set(id, { id, name, avatar });
        return ACCEPTED;
      }),
      route('GET /bots', (_parts, { query }) =>
        succeed(listProfiles().slice(0, Number(query.get('amount')))),
      ),
    ],
  } satisfies Service;
}
