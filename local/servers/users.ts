import type { MakersServers } from './MakersServers';
import { ACCEPTED, route, type Service } from './Service';

/** What is known of a player's devices and ids: for the maker's statistics alone. */
export function users(_servers: MakersServers) {
  return {
    routes: [
      route('POST /info/*', () => ACCEPTED),
      route('POST /users/*', () => ACCEPTED),
      route('POST /useridshistory/*', () => ACCEPTED),
    ],
  } satisfies Service;
}
