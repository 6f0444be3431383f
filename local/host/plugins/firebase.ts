/*
 * Collects the analytics calls that the page sends in batches into a journal on the panel.
 */
import type { FirebaseCall } from '../../../connector/metrics/loggers/FirebaseLogger';
import { Journal } from '../../controls';
import { type HostPlugin, SUCCEEDED } from '../HostPlugin';

export function firebase() {
  const calls = new Journal<FirebaseCall>('Reported');
  return {
    title: 'Analytics',
    controls: { calls },
    methods: {
      'FirebasePlugin.sendBatch': ({ batch }: { batch: FirebaseCall[] }) => {
        // Spread, so that each call is passed on its own and not the batch as one.
        calls.add(...batch);
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
