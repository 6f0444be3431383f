import { describe, expect, test, vi } from 'vitest';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Buyer } from '../testing/Buyer';
import { Product } from './Product';
import type { PurchaseContext } from './PurchaseContext';
import { VirtualProduct } from './VirtualProduct';

const sellForVideos = () => vandrel.flags.set('monetization', 'ads');

test('the started game sells at the rescaled amounts', () => {
  new Buyer();
  expect(Product.HARD_TO_USD).toBe(0.0044);
  expect(Product.CreateById('gold500')).toMatchObject({ reward: { hard: 500 }, type: Product.TYPE_NATIVE });
  expect(Product.CreateById('starterPack0')!.reward).toEqual({ hard: 250, boosters: { medium: 1 } });
  expect(Product.CreateById('kit30')!.restoreReward).toEqual({ hard: 6250 });
  expect(Product.CreateById('hardForVideo')!.reward).toEqual({ hard: [15, 35] });
});

test("every item of the store's catalogue has a row, and no other id is a product", () => {
  new Buyer();
  expect(connector.payments.products.filter(({ itemId }) => !Product.CreateById(itemId))).toEqual([]);
  expect(['sweetPack', 'initialize', 'constructor'].filter((id) => Product.CreateById(id))).toEqual([]);
});

const hardPrices: [coins: number, itemId: string][] = [
  [250, 'kit1'],
  [750, 'kit3'],
  [2500, 'kit10'],
  [100, 'hard100'],
  [1000, 'hard1000'],
];
test.each(hardPrices)(
  'a price of %i coins is paid as %s, and in coins where there is no store',
  (coins, itemId) => {
    new Buyer();
    expect(Product.CreateByHardPrice(coins).itemId).toBe(itemId);
    sellForVideos();
    expect(Product.CreateByHardPrice(coins).getCurrentPrice()).toBe(`$$${coins}`);
  },
);

const events: [context: PurchaseContext | undefined, buy?: string, spent?: string, compact?: string][] = [
  [undefined],
  [{ type: 'starter_pack', name: 'Pack' }, 'starter_pack'],
  [{ type: 'mission_offer', name: 'Hints' }, 'Hints', 'offerHints', 'oHints'],
  [{ type: 'chain_sale' }],
  [{ type: 'fogs', expedition: 'reef', fogId: 'f1' }, 'reef_f1', 'reef_f1', 'island'],
];
test.each(events)(
  'the events of the seller %j',
  (context, buy = undefined, spent = undefined, compact = undefined) => {
    new Buyer();
    const product = Product.CreateById('kit1', context)!;
    expect(product.getBuyEventFromContext()).toBe(buy);
    expect(product.getSpentEventFromContext()).toBe(spent);
    expect(product.getSpentEventFromContext({ compact: true })).toBe(compact);
  },
);

const periods: [time: string | number, isShort: boolean, period: object][] = [
  ['3 days', false, { title: 'daysString', toReplace: { day: 3, hr: 0, min: 0 } }],
  ['26 hours', false, { title: 'dayTimeString', toReplace: { day: 1, hr: 2, min: 0 } }],
  ['90 minutes', false, { title: 'hoursMinutesString', toReplace: { day: 0, hr: 1, min: 30 } }],
  [30_000, false, { title: 'minutesString', toReplace: { day: 0, hr: 0, min: 1 } }],
  ['2 hours', true, { title: 'TimePeriod.TwoHours' }],
];
test.each(periods)('the period %s', (time, isShort, period) => {
  expect(Product.FormatTimePeriod(time, isShort)).toEqual({ time, ...period });
});

test("a portal's currency in a price becomes its picture", () => {
  expect(Product.ReplacePriceCurrencyIcon('5 GEMS, 7 GEMS')).toMatch(/^5\$\{GEMS\}, 7 GEMS$/);
  expect(Product.ReplacePriceCurrencyIcon('5 USD')).toBe('5 USD');
});

describe('without a store', () => {
  const videos: [itemId: string, price: number, reward: object | undefined][] = [
    ['gold500', 5, { hard: 250 }],
    ['gold1800', 13, { hard: 900 }],
    ['gold25000', 125, { hard: 12_500 }],
    ['starterPack0', 3, { hard: 130, boosters: { medium: 1 } }],
    ['kit1', 6, undefined],
  ];
  test.each(videos)('%s costs %i videos, however often it is made', (itemId, price, reward) => {
    new Buyer();
    sellForVideos();
    const create = () => Product.CreateById(itemId, { alwaysAds: true })!;
    create();
    expect([create().getCurrentPrice(), create().reward]).toEqual([`##0/${price}`, reward]);
  });

  test('watched videos count over a restart, failed ones do not, and the last one pays', () => {
    const buyer = new Buyer();
    const watch = (isWatched: boolean) => {
      sellForVideos();
      vi.spyOn(vandrel.rewardedAdsManager, 'playRewarded').mockImplementation((_limit, watched, failed) =>
        isWatched ? watched() : failed?.(),
      );
      buyer.buys();
    };
    for (const isWatched of [true, true, false, true, true]) watch(isWatched);
    pass(2000);
    buyer.comesBack();
    expect(buyer.gain).toBe(0);
    watch(true);
    expect(buyer.answers).toEqual([false, false, false, false, false, true]);
    expect([buyer.gain, buyer.windows, vandrel.paymentsHistory.isPayer()]).toEqual([250, ['reward'], false]);
    expect(Product.CreateById('gold500')!.getVideoProgress()).toBe(0);
  });
});

describe('a product for coins', () => {
  const createHints = (price: number) =>
    new VirtualProduct({
      itemId: 'hints',
      currency: 'hard',
      price,
      spentEvent: 'hints',
      reward: { boosters: { 3: 2 } },
    });
  const countHints = () => vandrel.boosters.getAmount(3);

  const purses: [name: string, price: number, isImportant: boolean, isBought: boolean, windows: string[]][] =
    [
      ['exactly the price', 100, false, true, ['reward']],
      ['a coin too few', 101, false, false, []],
      ['a focus that lets no window in', 100, true, true, []],
    ];
  test.each(purses)('with %s', (_name, price, isImportant, isBought, windows) => {
    const buyer = new Buyer();
    const hints = countHints();
    if (isImportant) vandrel.focusManager.display({ focus: 'important', important: true, action: () => {} });
    const heard: boolean[] = [];
    expect(createHints(price).buy((answer) => heard.push(answer))).toBe(isBought);
    expect([heard, buyer.windows]).toEqual([isBought ? [true] : [], windows]);
    expect(buyer.listEvents('buy_virtual_item-hints')).toHaveLength(heard.length);
    pass(2000);
    buyer.app.restart();
    expect([buyer.gain, countHints() - hints]).toEqual(isBought ? [-price, 2] : [0, 0]);
  });
});
