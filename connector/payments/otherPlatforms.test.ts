import { expect, test, vi } from 'vitest';
import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED } from '../core/constants';
import { Payments } from './Payments';
import { WebViewPayments } from './plugins/WebViewPayments';
import { pass, Shop } from './testing/Shop';

/** The running connector takes itself for that platform's, and sells through a new plugin. */
function moveTo<Plugin extends Payments>(platform: string, create: () => Plugin): Plugin {
  Object.assign(connector._platformManager.getPlugin()!, { pluginName: platform });
  const plugin = create();
  connector._paymentsManager.installPlugins([plugin]);
  return plugin;
}

const stores: [platform: string, validator: string, consumedId: string, price: number][] = [
  ['android', 'google', 'order', 3.49],
  ['ios', 'apple', 'order', 3.49],
  ['amazon', 'amazon', 'receipt', 1234.5],
];

test.each(stores)(
  'the store of %s has its own validator, receipts and prices',
  (platform, validator, orderId, price) => {
    const shop = new Shop('iap');
    const plugin = moveTo(platform, () => new WebViewPayments());
    const answers: Record<string, object> = {
      loadProducts: { products: [{ productId: 'kit1', price: '1.234,5 €', price_amount_micros: 3_490_000 }] },
      purchase: { purchase: { orderId: 'order', receiptId: 'receipt', productId: 'kit1' } },
    };
    const asked: Record<string, unknown> = {};
    const host = (name: string, options: unknown, answer?: (code: number, data?: object) => void) => {
      const method = name.split('.')[1]!;
      asked[method] = options;
      if (method === 'connect') plugin.onNativeConnected(true);
      answer?.(answers[method] ? CODE_SUCCEED : CODE_FAILED, answers[method]);
    };
    vi.spyOn(connector.platform, 'callNative').mockImplementation(host as never);
    const post = vi
      .spyOn(ConnectorRestClient, 'post')
      .mockImplementation((_path, _body, answer) => answer?.({}));
    connector.payments.connect();
    pass(15_000);
    shop.buy({ id: 'kit1' });
    expect(post.mock.calls.find(([path]) => path.includes('validator'))?.[1]).toMatchObject({
      platform: validator,
    });
    expect([shop.given.length, asked.consumePurchase]).toEqual([1, { orderId, productId: 'kit1' }]);
    expect(connector.payments.getProduct('kit1')!.price).toBe(price);
    // Apple's hosts never tell of a connection.
    expect('connect' in asked).toBe(platform !== 'ios');
  },
);

const lists: [platform: string, completeFrom: number, codes: number[], metric?: string][] = [
  ['android', 9, [0]],
  ['samsung', 9, [1, 1, 0]],
  ['instant', 1, [1, 0], 'payments_missing_products_recovered-1'],
];

test.each(lists)(
  'on %s, with a whole list of products from load %i on',
  (platform, completeFrom, codes, metric) => {
    new Shop('iap');
    const plugin = moveTo(platform, () => new Payments('portal'));
    const all = plugin.listProductIdsOfType(['consumable', 'nonConsumable']);
    const heard: number[] = [];
    plugin._loadProducts = (answer) => answer(CODE_SUCCEED, heard.length < completeFrom ? all.slice(1) : all);
    while (!plugin.productsLoaded) plugin.loadProducts((code) => heard.push(code));
    const names = vi.mocked(connector.metrics.logEvent).mock.calls.map(([name]) => name);
    expect([heard, names.find((name) => name.includes('recovered'))]).toEqual([codes, metric]);
  },
);
