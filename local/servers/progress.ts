import type { MakersServers } from './MakersServers';
import { ProgressServer } from './ProgressServer';
import { route, type Service, succeed } from './Service';

export function progress(servers: MakersServers) {
  const server = new ProgressServer(servers.openStore('progress'));
  return {
    routes: [
      route('POST /newsync/:user/:session?', ({ user, session }, { json }) =>
        succeed(server.checkSession(user, session, json())),
      ),
      route('POST /sync/:user/:session?', ({ user, session }, { json }) =>
        succeed(server.save(user, session, json())),
      ),
      route('POST /getprogress/:user/:other', ({ user, other }) =>
        succeed(server.importProgress(user, other)),
      ),
    ],
  } satisfies Service;
}
