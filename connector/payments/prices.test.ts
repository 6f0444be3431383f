/*
 * Checks what the player is told to pay and what a purchase then records. Except for the tests of
 * the built-in texts and of `parseTextPrice`, each test builds a `Shop`, which starts the
 * connector on a simulated phone and servers, and reads the outcome through `connector.payments`.
 * Time moves only by `pass`, so whatever waits for a timer stays undone until a test calls it.
 */
import { expect, test } from 'vitest';
import { connector } from '../core/connector';
import { parseTextPrice } from './parseTextPrice';
import { builtInProducts, listEntries } from './tables/products';
import { MINUTE, pass, Shop, type Way } from './testing/Shop';

const getGold = () => connector.payments.getProduct('gold500');
/**
 * Returns a `prepare` callback. `Shop` runs it before the first start, so the connector already
 * meets the replaced file when it boots.
 */
const replaceFile = (file: string, content: unknown) => (shop: Shop) =>
  shop.servers.services.configuration.controls.replace.run({ file, json: JSON.stringify(content) });
const sellIn = (currency: 'EUR' | 'RUB') => (shop: Shop) =>
  shop.phone.plugins.purchases.controls.currency.set(currency);

/**
 * `gold` lists only the fields that matter to a case. In the remote table a price of 2 dollars at
 * yookassa's override of 50 roubles makes 100.
 */
const cases: [name: string, way: Way, prepare: (shop: Shop) => void, plugin: string, gold: object][] = [
  [
    'the store’s own text',
    'iap',
    sellIn('EUR'),
    'iap',
    { productId: 'g500', price: 2.73, currency: 'EUR', textPrice: '2,73\u00a0€' },
  ],
  [
    'roubles move the player to the other store',
    'iap',
    sellIn('RUB'),
    'rustore',
    { productId: 'gold500', price: 179, textPrice: '179.00 ₽' },
  ],
  [
    'cards have a rate of their own',
    'yookassa',
    () => {},
    'yookassa',
    { productId: 'gold500', price: 149, textPrice: '149 ₽' },
  ],
  [
    'a remote table counts',
    'yookassa',
    replaceFile('quillery/products.json', { gold500: { price: 2 } }),
    'yookassa',
    { price: 100 },
  ],
  [
    'a remote table without products does not',
    'iap',
    replaceFile('quillery/products.json', { error: 'gone' }),
    'iap',
    { textPrice: '$2.99' },
  ],
  [
    'nor do damaged rates',
    'yookassa',
    replaceFile('common/exchangerates.json', { exchangeRates: { RUB: 'many' } }),
    'yookassa',
    { price: 149 },
  ],
];

test.each(cases)('prices: %s', (_name, way, prepare, plugin, gold) => {
  new Shop(way, prepare);
  expect([connector.payments.getName(), getGold()]).toMatchObject([plugin, gold]);
  // The currency of a profile must not replace what the player will be asked to pay.
  connector.payments.getPlugin()!.setCurrency('GBP');
  // The same expectation as before `setCurrency`, so a price that followed the profile's currency
  // would fail here.
  expect(getGold()).toMatchObject(gold);
});

test('a store that fails is asked again until it tells its prices, and then no more', () => {
  const shop = new Shop('iap', sellIn('EUR'));
  const { payments } = connector;
  const countCalls = () => shop.phone.calls.filter(({ method }) => method.endsWith('.loadProducts')).length;
  shop.phone.react(
    'PurchasesPlugin.loadProducts',
    { code: 1, times: 3 },
    { data: { products: [] }, times: 3 },
  );
  pass(2 * MINUTE);
  payments.disconnect();
  payments.connect();
  pass(3 * MINUTE);
  expect(getGold()!.price).toBe(2);
  pass(30 * MINUTE);
  // The extra half hour gives needless repeats time to happen; they would push the count above 8.
  expect([getGold()!.price, countCalls()]).toEqual([2.73, 8]);
});

test('a change of country waits for the running purchase', () => {
  const shop = new Shop('iap');
  shop.buy();
  connector._countryManager.forceCountry('RU');
  // No time has passed since `forceCountry`, so the purchase is still running and the old store
  // still answers.
  expect(connector.payments.isSubscriptionsAvailable).toBe(true);
  pass(1000);
  expect([shop.consumptions, connector.payments.getName()]).toEqual([[1], 'rustore']);
  expect(connector.payments.isSubscriptionsAvailable).toBe(false);
});

test('the app from the Russian store sells under its own ids, and not what has none', () => {
  const shop = new Shop('rustore', undefined, { source: 'rustore' });
  shop.buy();
  pass(1000);
  // 179 roubles at the market rate of 82.2 give 2.18 dollars. The override of 50 shapes the asking
  // price, not the revenue.
  expect(shop.given).toMatchObject([{ productId: 'g500', source: 'rustore', price: 179, realPrice: 2.18 }]);
  // Its table entry has null as the id for `rustore`, which means not sold there.
  expect(connector.payments.getProduct('subsWeekTest')).toBeUndefined();
});

test('every product is named in every language', () => {
  const texts = listEntries(builtInProducts).flatMap(([, { title, description }]) => [title!, description!]);
  // A missing translation would show up as the word "undefined", because `describeProduct` joins
  // title and content in a template string.
  expect(JSON.stringify(texts)).not.toContain('undefined');
  // Two texts per product: indexes 0 and 1 belong to `cheapProduct`, 2 and 3 to `gold500`.
  expect(texts[3]!.en).toBe('Stack of gold - 500 gold!');
});

test.each([
  ['$1,234', 'USD', 1234],
  ['1.234 KWD', 'KWD', 1.234],
  ['1.234.567', 'KWD', 1234567],
  ['1,234.56', 'USD', 1234.56],
  ['1.234,5 €', 'EUR', 1234.5],
  ["CHF 1'234.50", 'CHF', 1234.5],
  ['12 99', 'EUR', 12.99],
  ['1 234', 'EUR', 1234],
  ['1 234,567', 'KWD', 1234.567],
  ['\u200f٣٫٩٩', 'SAR', 3.99],
  ['free', 'USD', undefined],
])('the price text %s in %s is %s', (text, currency, price) => {
  expect(parseTextPrice(text, currency)).toBe(price);
});
