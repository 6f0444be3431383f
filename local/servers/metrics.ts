import { Journal } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, route, type Service } from './Service';

export function metrics(_servers: MakersServers) {
  const log = new Journal<string>('Server log');
  const batches = new Journal<unknown>('Batches of events');
  return {
    title: 'Metrics',
    controls: { log, batches },
    routes: [
      route('POST /log/*', (_parts, { body }) => {
        log.add(body);
        return ACCEPTED;
      }),
      route('POST /events/*', (_parts, { json }) => {
        batches.add(...(json<{ batches?: unknown[] }>().batches ?? []));
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
