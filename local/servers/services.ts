import { configuration } from './configuration';
import { country } from './country';
import type { MakersServers } from './MakersServers';
import { metrics } from './metrics';
import { network } from './network';
import { progress } from './progress';
import { time } from './time';
import { users } from './users';
import { version } from './version';

/** In the order of their controls on the panel. */
const SERVICES = {
  configuration,
  country,
  time,
  network,
  progress,
  users,
  version,
  metrics,
};

export type Services = { [Name in keyof typeof SERVICES]: ReturnType<(typeof SERVICES)[Name]> };

export function createServices(servers: MakersServers): Services {
  const made = Object.entries(SERVICES).map(([name, create]) => [name, create(servers)]);
  return Object.fromEntries(made) as Services;
}
