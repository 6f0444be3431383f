import { Action, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, extend, route, type Service, succeed } from './Service';

const SOURCES = { pelmora: 'brimlow', murrow: 'quonder' };

/** The record that a promoting game and a promoted one share. The promoting game is not here: it is planted. */
export function promoTasks(servers: MakersServers) {
  const store = servers.openStore<Record<string, unknown>>('promo-tasks');
  return {
    title: 'Promotion tasks',
    read: (id: string) => store.get(id),
    controls: {
      plant: new Action(
        'Plant',
        { crossId: 'text', projectId: ['pelmora', 'murrow'] },
        ({ crossId, projectId }) =>
          store.set(crossId, { projectId, sourceId: SOURCES[projectId], hostPayerTier: 1 }),
      ),
      records: new Listing('Records, for `vandrel.rewardedPromoTracker.parsePayload({ crossId })`', () =>
        store.list().map(([crossId, record]) => ({ crossId, ...record })),
      ),
    },
    routes: [
      route('POST /promotasks/get/:id', ({ id }) => succeed(store.get(id) ?? {})),
      route('POST /promotasks/update/:id', ({ id }, { json }) => {
        store.set(id, extend(store.get(id), json()));
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
