/*
 * Closes the shops in the real product table and then asks a payment plugin, one source at a time,
 * which of three products it still offers. The table is shared between the cases; closing it again
 * only sets the same nulls.
 */
import { expect, test } from 'vitest';
import { connector } from '../../core/connector';
import { WebViewPayments } from '../../payments/plugins/WebViewPayments';
import { builtInProducts } from '../../payments/tables/products';
import { Shop } from '../../payments/testing/Shop';
import { closeShops } from './closedShops';

/**
 * 'ok' is in none of the lists and keeps even the test subscription, 'vk' loses both
 * subscriptions, and 'epicgames' loses everything.
 */
const cases: [source: string, sold: string[]][] = [
  ['ios', ['gold500', 'subsMonth']],
  ['amazon', ['gold500', 'subsMonth']],
  ['ok', ['gold500', 'subsMonth', 'subsMonthTest']],
  ['vk', ['gold500']],
  ['epicgames', []],
];

test.each(cases)('%s sells %j', (source, sold) => {
  new Shop('iap');
  closeShops(builtInProducts);
  Object.assign(connector._platformManager.getPlugin()!, { pluginName: source });
  connector.info.source = source;
  const plugin = new WebViewPayments();
  const asked = ['gold500', 'subsMonth', 'subsMonthTest'];
  expect(asked.filter((itemId) => plugin.getProduct(itemId))).toEqual(sold);
});
