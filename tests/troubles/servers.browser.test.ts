import { play } from '../game';
import { expectedErrors, playsOn, servers, type Trouble } from './troubles';

const troubles: [trouble: string, before: Trouble][] = [
  ['dead servers', servers({ kind: 'cut' })],
  ['servers that never answer', servers({ kind: 'stall', ms: 600_000 })],
  ['servers that fail', servers({ kind: 'fail', status: 500 })],
  ['servers that answer nonsense', servers({ kind: 'lie', body: '<html>' })],
];
for (const [trouble, before] of troubles) {
  play(`starts with ${trouble}`, { before, expectedErrors, skipsWaits: true }, playsOn);
}
