import type { Deployment } from '../page/deployments/Deployment';

const SERVERS = ['deployment', 'payments', 'metrics', 'multiplayer', 'chat', 'remoteConfig'] as const;
/** Names and networks that lead to another machine on each phone, or to none. */
const NEARBY = /^\w+:\/\/(localhost|127\.|10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.)/;

/** What a release should not go out with; nothing when every server has a public address. */
export function describeServers(deployment: Deployment): string | undefined {
  const nearby = SERVERS.filter((name) => NEARBY.test(deployment[name]));
  const missing = SERVERS.filter((name) => !deployment[name]);
  const parts = [
    nearby.length && `it talks to a developer's machine (${nearby.join(', ')})`,
    missing.length && `no address is set, so these are off: ${missing.join(', ')}`,
  ].filter(Boolean);
  return parts.length ? `Not ready for players: ${parts.join('; ')}` : undefined;
}
