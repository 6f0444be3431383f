import type { MakersServers } from './MakersServers';
import { NOT_FOUND, route, type Service, succeed } from './Service';

export function version({ options }: MakersServers) {
  const answer = () => (options.version ? succeed({ version: options.version }) : NOT_FOUND);
  return {
    routes: [route('GET /latestversion/*', answer), route('GET /version.json', answer)],
  } satisfies Service;
}
