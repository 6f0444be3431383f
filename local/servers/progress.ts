import { randomUUID } from 'node:crypto';
import { Action, Listing } from '../controls';
import { opensAccount } from '../tokens';
import type { MakersServers } from './MakersServers';
import { type Progress, ProgressServer, type Tables } from './ProgressServer';
import { type Answer, LONGEST_SAVE, route, type Service, succeed } from './Service';

const FORBIDDEN: Answer = { status: 403, body: 'forbidden' };

/** Whoever plays without a sign-in has no token: all that guards their progress is that nobody guesses this id. */
export const isGuest = (user: string): boolean => /^__\d+$/.test(user);

interface Grant {
  user: string;
  other: string;
  /** Under which the copy was handed out last. */
  session?: string;
}

export function progress(servers: MakersServers) {
  const store = servers.openStore<Progress>('progress');
  const grants = servers.openStore<Grant>('progress-grants');
  const server = new ProgressServer(store, () => servers.clock.now());

  const mayOpen = (user: string, token: unknown) =>
    isGuest(user) || opensAccount(token, user, servers.clock.now());

  /** What support hands to `user` for one import of the progress of `other`. */
  function allowImport(user: string, other: string): string {
    const grant = randomUUID();
    grants.set(grant, { user, other });
    return grant;
  }

  /** Support's offers follow a guest who signs in. */
  function moveGrants(guest: string, user: string): void {
    for (const [grant, allowed] of grants.list())
      if (allowed.user === guest) grants.set(grant, { ...allowed, user });
  }

  function endGrants(session: string): void {
    for (const [grant, allowed] of grants.list()) if (allowed.session === session) grants.delete(grant);
  }

  /** As another phone of the player would: the one that plays now loses its session. */
  function plant(user: string, tables: Tables): void {
    server.openSession(user, tables);
  }

  const read = (user: string) => server.find(user)?.tables;

  function playElsewhere(level: number, gold: number): void {
    const position = { episode: Math.floor((level - 1) / 15), level: (level - 1) % 15 };
    for (const [user, { tables }] of store.list()) {
      plant(user, {
        users: { ...(tables.users as Tables), ...position, gold, visited: servers.clock.now() },
      });
    }
  }

  return {
    title: 'Progress',
    read,
    plant,
    allowImport,
    moveGrants,
    controls: {
      copies: new Listing('Copies', () =>
        store.list().map(([user, { tables }]) => ({ user, ...(tables.users as Tables) })),
      ),
      playElsewhere: new Action(
        'Everybody has played on another phone',
        { level: 'number', coins: 'number' },
        ({ level, coins }) => playElsewhere(level, coins),
      ),
      erase: new Action('Delete a progress', { user: 'player' }, ({ user }) => store.delete(user)),
      allowImport: new Action('Allow an import', { user: 'player', other: 'player' }, ({ user, other }) => {
        allowImport(user, other);
      }),
      grants: new Listing('Grants, for `vandrel.importProgress(other, { grant })`', () =>
        grants.list().map(([grant, allowed]) => ({ grant, ...allowed })),
      ),
    },
    routes: [
      route('POST /newsync/:user/:session?', ({ user, session }, { json }) => {
        const header = json();
        if (!mayOpen(user, header.accessToken)) return FORBIDDEN;
        return succeed(server.checkSession(user, session, header));
      }),
      route('POST /sync/:user/:session?', ({ user, session }, { json }) => {
        const reply = server.save(user, session, json(LONGEST_SAVE));
        // The copy has arrived and was taken. Until then its answer may have been lost, and is asked for again.
        if (!('error' in reply)) endGrants(session);
        return succeed(reply);
      }),
      route('POST /getprogress/:user/:other', ({ user, other }, { json }) => {
        const { accessToken, grant } = json();
        const allowed = grants.get(String(grant));
        if (allowed?.user !== user || allowed.other !== other) return FORBIDDEN;
        if (!mayOpen(user, accessToken)) return FORBIDDEN;
        const reply = server.importProgress(user, other);
        grants.set(String(grant), { ...allowed, session: reply.session });
        return succeed(reply);
      }),
    ],
  } satisfies Service & Record<string, unknown>;
}
