/*
 * Subscribes two owners to the same event through a forwarding facade over the connector's
 * emitter, then runs the cleaners of one. The second trigger must reach the other owner only,
 * which shows that `listen` ties each subscription to its own owner.
 */
import { expect, test } from 'vitest';
import { ConnectorEventEmitter } from '../../connector/core/ConnectorEventEmitter';
import { forward } from '../../connector/core/facades/forward';
import { runCleaners } from './cleaners';
import { listen } from './listen';

test('a subscription to the connector ends with its owner, and no other with it', () => {
  const service = new ConnectorEventEmitter<{ paid: [product: string] }>();
  const facade = forward(() => service, 'on');
  const heard: string[] = [];
  const [shop, offer] = [{}, {}];
  listen(facade, 'paid', (product) => heard.push(`shop ${product}`), shop);
  listen(facade, 'paid', (product) => heard.push(`offer ${product}`), offer);

  service.trigger('paid', 'gold');
  runCleaners(shop);
  service.trigger('paid', 'hints');
  expect(heard).toEqual(['shop gold', 'offer gold', 'offer hints']);
});
