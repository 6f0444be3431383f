import { Choice } from '../controls';
import type { MakersServers } from './MakersServers';
import { route, type Service, succeed } from './Service';

/** Where every request seems to come from. */
export function country(_servers: MakersServers) {
  // Of the tiers 1, 1, 2, 3, 4, and the one with stores and ads of its own.
  const code = new Choice('Country', ['US', 'DE', 'PL', 'BR', 'IN', 'RU']);
  return {
    title: 'Country, read at the start',
    controls: { code },
    routes: [route('GET /country/*', () => succeed({ countryCode: code.get() }))],
  } satisfies Service;
}
