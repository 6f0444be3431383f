import type { Batch } from '../../connector/metrics/EventQueue';
import { Journal, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { ACCEPTED, LONGEST_SAVE, refuseLong, route, type Service } from './Service';

const isBatch = (batch: Partial<Batch> | null): boolean =>
  typeof batch?.events === 'string' && Array.isArray(batch.params);

export function metrics(_servers: MakersServers) {
  const log = new Journal<string>('Server log');
  const batches = new Journal<Batch>('Batches of events');
  /** In the order of their arrival. Anybody can send a batch, and it may hold anything. */
  const listEvents = () =>
    batches.entries
      .filter(isBatch)
      .flatMap((batch) =>
        batch.events.split(',').map((name, index) => ({ name, parameters: batch.params[index], batch })),
      );
  const events = new Listing('Events', () =>
    listEvents().map(({ name, parameters, batch }) => {
      const time = new Date(batch.event).toISOString().slice(5, 19).replace('T', ' ');
      return `${time} ${name} ${JSON.stringify(parameters)}`;
    }),
  );
  return {
    title: 'Metrics',
    controls: { events, batches, log },
    listEvents,
    routes: [
      route('POST /log/*', (_parts, { body }) => {
        refuseLong(body, LONGEST_SAVE);
        log.add(body);
        return ACCEPTED;
      }),
      route('POST /events/*', (_parts, { json }) => {
        batches.add(...(json<{ batches?: Batch[] }>(Infinity).batches ?? []));
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
