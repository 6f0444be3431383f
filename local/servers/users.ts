import { Journal, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { checkId, findShown, publishPhoto } from './profiles';
import { isGuest } from './progress';
import { ACCEPTED, extend, refuseLong, route, type Service, succeed } from './Service';

/** What is known of a player's devices, ids and looks. Only the avatar is ever read back. */
export function users(servers: MakersServers) {
  const facts = servers.openStore<Record<string, unknown>>('users');
  const history = servers.openStore<string[]>('id-history');
  const formerIds = new Listing('Former ids', () => history.list().map(([user, ids]) => ({ user, ids })));
  const idChanges = new Journal<{ oldId: string; newId: string }>('Ids replaced at a sign-in');
  const names = new Listing('Names', () =>
    facts.list().map(([user, { name = 'no name' }]) => `${user}: ${name}`),
  );
  return {
    title: 'Players',
    controls: { idChanges, formerIds, names },
    routes: [
      route('POST /info/:user', ({ user }, { json }) => {
        facts.set(user, extend(facts.get(user), json()));
        return ACCEPTED;
      }),
      route('GET /info/user/:user', ({ user }) =>
        succeed({ avatar: publishPhoto(servers, facts.get(findShown(servers, user))?.avatar) }),
      ),
      route('POST /users/off/:oldId', ({ oldId }, { json }) => {
        const newId = checkId(json().newId);
        // Nobody but the guest knows a guest's id. That of an account would let strangers take its letters.
        if (isGuest(oldId)) {
          servers.services.chat.moveMessages(oldId, newId);
          servers.services.progress.moveGrants(oldId, newId);
        }
        idChanges.add({ oldId, newId });
        return ACCEPTED;
      }),
      route('POST /users/*', () => ACCEPTED),
      route('POST /useridshistory/:user', ({ user }, { json }) => {
        const { ids = [] } = json<{ ids?: string[] }>();
        const all = [...new Set([...(history.get(user) ?? []), ...ids])];
        refuseLong(JSON.stringify(all));
        history.set(user, all);
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
