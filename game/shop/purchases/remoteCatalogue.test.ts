import { expect, test } from 'vitest';
import { builtInProducts } from '../../../connector/payments/tables/products';
import type { App } from '../../testing/startGame';
import { Product } from '../products/Product';
import { Buyer } from '../testing/Buyer';

const entries: [name: string, fields: object, isSold: boolean][] = [
  ['texts that are none', { title: { en: {} }, description: 7 }, true],
  ['pictures that are no addresses', { image: [], currencyImage: {} }, true],
  ['a price that is no number', { price: 'cheap' }, false],
  ['a price below zero', { price: -3 }, false],
  ['an unknown kind', { type: 7 }, false],
  ['a store id that is a record', { id: { android: {} } }, false],
  ['store ids that are no table', { id: 'g500' }, false],
  ['a trial that is no interval', { type: 'subscription', trial: 3 }, false],
];

test.each(entries)(
  'a remote product with %s takes no money without giving its coins',
  (_name, fields, isSold) => {
    const gold500 = { ...(builtInProducts.gold500 as object), ...fields };
    const body = JSON.stringify({ ...builtInProducts, gold500 });
    const prepare = ({ servers }: App) => {
      servers.faults.add({ kind: 'lie', path: '/quillery/products.json', body });
    };
    const buyer = new Buyer('app store', { prepare });
    const product = Product.CreateById('gold500');
    product?.buy();
    buyer.waits(5000);
    expect([product?.title, buyer.gain, buyer.consumptions]).toEqual(
      isSold ? [expect.any(String), 500, [1]] : [undefined, 0, []],
    );
    expect(Product.CreateById('gold1800')?.isAvailable()).toBe(true);
  },
);
