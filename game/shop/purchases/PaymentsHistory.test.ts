import { expect, test, vi } from 'vitest';
import { compactTime } from '../../core/intervals';
import { collectErrors, pass, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { PaymentsHistory } from './PaymentsHistory';

const DAY = 86_400_000;
const KEY = 'quillery_my_payments';

type Paid = [dollars: number, daysAgo: number][];

function haveHistory(paid: Paid): PaymentsHistory {
  startGame({ level: 20 });
  return Object.assign(vandrel.paymentsHistory, {
    ids: paid.map(() => 'gold500'),
    price: paid.map(([dollars]) => dollars),
    time: paid.map(([, daysAgo]) => Date.now() - daysAgo * DAY),
  });
}

const brackets: [name: string, paid: Paid, bracket: number, subscription?: true][] = [
  ['exactly the first bound', [[2.99, 0]], 0],
  ['just above it', [[4.99, 0]], 1],
  [
    'a sum',
    [
      [2.99, 29],
      [9.99, 0],
    ],
    2,
  ],
  ['a subscription alone', [], 1, true],
  ['exactly the last bound', [[99.99, 0]], 3],
  [
    'beyond it',
    [
      [99.99, 1],
      [0.99, 0],
    ],
    4,
  ],
  [
    'a payment of 31 days ago',
    [
      [99.99, 31],
      [0.99, 0],
    ],
    0,
  ],
  ['a payment without a price', [[Number.NaN, 0]], 0],
];
test.each(brackets)('the bracket of %s', (_name, paid, bracket, subscription) => {
  expect(PaymentsHistory.classify({ ...haveHistory(paid), subscription })).toBe(bracket);
});

const vips: [name: string, paid: Paid, daysLeft?: number][] = [
  [
    'two payments within a month',
    [
      [5, 20],
      [5, 10],
    ],
    20,
  ],
  [
    'two that are too old',
    [
      [5, 50],
      [5, 40],
    ],
  ],
  [
    'two with 35 days between them',
    [
      [5, 45],
      [5, 10],
    ],
  ],
  [
    'an older pair, and a small payment since',
    [
      [5, 45],
      [5, 25],
      [1, 1],
    ],
    5,
  ],
];
test.each(vips)('the end of VIP after %s', (_name, paid, daysLeft) => {
  expect(haveHistory(paid).getVipEnd(10)).toBe(daysLeft && Date.now() + daysLeft * DAY);
});

test('a payment on a clock that was 400 days ahead makes a VIP for 30 days', () => {
  const app = startGame({ level: 20 });
  vi.setSystemTime(START_TIME + 400 * DAY);
  vandrel.paymentsHistory.addPayment({ itemId: 'gold3800', priceUSD: 19.99 });
  pass(2000);
  vi.setSystemTime(START_TIME + DAY);
  const readDaysLeft = () => {
    const end = vandrel.paymentsHistory.getVipEnd(10);
    return end && Math.round((end - Date.now()) / DAY);
  };
  const daysLeft = [readDaysLeft()];
  pass(2000);
  vi.setSystemTime(START_TIME + 11 * DAY);
  app.restart();
  expect([...daysLeft, readDaysLeft()]).toEqual([30, 20]);
});

test('the newest 25 payments outlive a restart, to the cent below', () => {
  const app = startGame({ level: 20 });
  expect(vandrel.paymentsHistory.checkAvailable({ forPayer: true })).toBe(false);
  for (let count = 0; count < 25; count++) vandrel.paymentsHistory.addPayment({ itemId: `old${count}` });
  vandrel.paymentsHistory.addPayment({ itemId: 'gold3800', priceUSD: 19.99 });
  expect(app.sendTasks).toContain('paymentshistory');
  pass(2000);
  app.restart();
  const { ids, price } = vandrel.paymentsHistory;
  expect([ids.length, ids[0], price[0], price.at(-1)]).toEqual([25, 'old1', 0, 19.98]);
  expect(vandrel.paymentsHistory.checkAvailable({ forPayer: true })).toBe(true);
});

const OLD = [{ time: START_TIME, productId: { facebook: 'https://old.test/products/gold500' } }, { time: 5 }];
const ONE = { ids: ['gold500'], time: [START_TIME], price: [2.99] };
const minutes = compactTime(START_TIME);

const records: [name: string, record: unknown, payments: object, isDamaged?: true][] = [
  ['the oldest form', OLD, ONE],
  ['the old form in a record', { payments: OLD }, ONE],
  ['no prices, and times in milliseconds', { ids: ['gold500'], time: [START_TIME] }, ONE],
  [
    'a damaged price before a sound one',
    { ids: ['a', 'b'], time: [0, minutes], price: ['x', 299] },
    { time: [0, START_TIME], price: [0, 2.99] },
    true,
  ],
  ['too few times', { ids: ['a', 'b'], time: [minutes], price: [1, 2] }, { time: [0, START_TIME] }],
  ['a text', 'x', { ids: [] }, true],
];
test.each(records)('a stored record with %s', (_name, record, payments, isDamaged) => {
  startGame({ level: 20 });
  vandrel.dataLoader.save(KEY, record);
  const errors = collectErrors(() => expect(new PaymentsHistory()).toMatchObject(payments));
  expect(errors).toHaveLength(isDamaged ? 1 : 0);
});

test("the server's copy replaces the history, is heard of, and is not sent back", () => {
  const app = startGame({ level: 20 });
  const heard: number[] = [];
  vandrel.paymentsHistory.onAddPaymentListeners.test = () => heard.push(vandrel.paymentsHistory.classify());
  vandrel.SyncAdapters.paymentshistory!.updateInfo!({ ids: ['gold1800'], time: [minutes], price: [999] });
  expect(heard).toEqual([PaymentsHistory.BRACKET_WEAK]);
  expect(app.sendTasks).not.toContain('paymentshistory');
});
