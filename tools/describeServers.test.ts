/*
 * Changes one address of a released deployment at a time and expects `describeServers` to name
 * just that server, while the unchanged deployment gives no message.
 */
import { expect, test } from 'vitest';
import { localDeployment } from '../page/deployments/local';
import { describeServers } from './describeServers';

const released = localDeployment('https://quillery.example');

test.each([
  [
    'a developer who forgot one address',
    { chat: 'http://192.168.1.7:3001' },
    /developer's machine \(chat\)$/,
  ],
  ['a service that is not there yet', { metrics: '' }, /off: metrics$/],
])('a build tells of %s', (_name, change, line) => {
  expect(describeServers({ ...released, ...change })).toMatch(line);
  expect(describeServers(released)).toBeUndefined();
});
