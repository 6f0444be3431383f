import { Action, Journal, Listing } from '../controls';
import type { Fault } from './Faults';
import type { MakersServers } from './MakersServers';
import type { Service } from './Service';

const FAULTS = {
  'error 500': { kind: 'fail', status: 500 },
  'no answer': { kind: 'cut' },
  'done, but no answer': { kind: 'cut', done: true },
  'stall for 15 s': { kind: 'stall', ms: 15_000 },
  'nonsense with 200': { kind: 'lie', body: '<html>Please sign in to this network</html>' },
} satisfies Record<string, Fault>;

/** Nothing under it is ever answered: the phone sends its requests there in a tunnel. */
export const SILENT_PATH = '/silence';

/** The way between page and servers. */
export function network({ faults }: MakersServers) {
  const names = Object.keys(FAULTS) as (keyof typeof FAULTS)[];
  return {
    title: 'Network',
    controls: {
      // An empty path hits all requests, and without a number the fault stays.
      addFault: new Action(
        'Add a fault',
        { fault: names, path: 'text', times: 'number' },
        ({ fault, path, times }) =>
          faults.add({ ...FAULTS[fault], path, times: times || Number.POSITIVE_INFINITY }),
      ),
      clearFaults: new Action('Clear the faults', {}, () => faults.clear()),
      faults: new Listing('Waiting faults', () => faults.describe()),
      requests: new Journal<string>('Requests to the servers'),
    },
  } satisfies Service;
}
