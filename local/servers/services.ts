import { bots } from './bots';
import { chat } from './chat';
import { configuration } from './configuration';
import { country } from './country';
import { cups } from './cups';
import { leagues } from './leagues';
import type { MakersServers } from './MakersServers';
import { metrics } from './metrics';
import { network } from './network';
import { payments } from './payments';
import { photos } from './photos';
import { productPictures } from './productPictures';
import { progress } from './progress';
import { promoTasks } from './promoTasks';
import { requests } from './requests';
import { subscriptions } from './subscriptions';
import { time } from './time';
import { users } from './users';
import { version } from './version';
import { yooKassa } from './yooKassa';

/** In the order of their controls on the panel. */
const SERVICES = {
  configuration,
  country,
  time,
  network,
  progress,
  users,
  requests,
  chat,
  promoTasks,
  bots,
  cups,
  leagues,
  photos,
  productPictures,
  version,
  metrics,
  payments,
  subscriptions,
  yooKassa,
};

export type Services = { [Name in keyof typeof SERVICES]: ReturnType<(typeof SERVICES)[Name]> };

export function createServices(servers: MakersServers): Services {
  const made = Object.entries(SERVICES).map(([name, create]) => [name, create(servers)]);
  return Object.fromEntries(made) as Services;
}
