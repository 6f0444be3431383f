import { addCleaner } from './cleaners';
import type { EventMap, Subscription } from './EventEmitter';

/** A service of the connector whose subscriptions can end. */
interface Source<Events> {
  readonly eventTypes?: Events;
  on(event: never, listener: never): Subscription;
}

/**
 * Subscribes to the connector for the life of the owner: `listen(connector.social, 'login', refresh, this)`. The
 * connector knows no owners, so a window that called its `on` would go on listening after it has closed.
 */
export function listen<Events extends EventMap<Events>, Name extends keyof Events & string>(
  source: Source<Events>,
  event: Name,
  listener: (...args: Events[Name]) => void,
  owner: object,
): Subscription {
  const subscription = source.on(event as never, listener as never);
  addCleaner(owner, subscription.clear);
  return subscription;
}
