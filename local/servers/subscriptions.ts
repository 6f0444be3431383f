import { parseInterval } from '../../connector/core/utils/values';
import type { SubscriptionToken } from '../../connector/payments/types';
import { findListedProduct } from '../catalogue';
import { Action, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { route, type Service, succeed } from './Service';

interface Subscription {
  productId: string;
  periodMs: number;
  /** End of the trial, or of the period that is paid for. */
  endTime: number;
  renews: boolean;
}

/** A subscription begins when its token is first seen here, and renews itself until it is cancelled. */
export function subscriptions(servers: MakersServers) {
  const byToken = servers.openStore<Subscription>('subscriptions');

  function renew(subscription: Subscription): Subscription {
    const { periodMs, endTime, renews } = subscription;
    const periods = renews ? Math.max(0, Math.floor((servers.clock.now() - endTime) / periodMs) + 1) : 0;
    return { ...subscription, endTime: endTime + periods * periodMs };
  }

  function isActive({ productId, purchaseToken }: SubscriptionToken): boolean {
    const { trial, period } = findListedProduct(productId) ?? {};
    if (!period || !purchaseToken) return false;
    const now = servers.clock.now();
    const begun = {
      productId,
      periodMs: parseInterval(period),
      endTime: now + parseInterval(trial ?? period),
      renews: true,
    };
    const subscription = renew(byToken.get(purchaseToken) ?? begun);
    byToken.set(purchaseToken, subscription);
    return subscription.endTime > now;
  }

  function changeAll(change: Partial<Subscription>): void {
    for (const [token, subscription] of byToken.list())
      byToken.set(token, { ...renew(subscription), ...change });
  }

  const describe = ({ productId, endTime, renews }: Subscription) =>
    `${productId} ${renews ? 'renews' : 'ends'} ${new Date(endTime).toISOString()}`;

  return {
    title: 'Subscriptions',
    controls: {
      cancel: new Action('Cancel all', {}, () => changeAll({ renews: false })),
      runOut: new Action('Let all run out now', {}, () =>
        changeAll({ renews: false, endTime: servers.clock.now() }),
      ),
      known: new Listing('Subscriptions', () =>
        byToken.list().map(([, subscription]) => describe(renew(subscription))),
      ),
    },
    routes: [
      route('POST /subscriptions/get/:user', (_parts, { json }) => {
        const { tokens = {} } = json<{ tokens?: Record<string, SubscriptionToken> }>();
        return succeed({ active: Object.values(tokens).map(isActive).includes(true) });
      }),
    ],
  } satisfies Service;
}
