import { describe, expect, test, vi } from 'vitest';
import type { Fault } from '../../local/servers/Faults';
import { connectorAttributes } from '../../page/bootConfig';
import { withoutServers } from '../../page/deployments/Deployment';
import { connector } from '../core/connector';
import { builtInConfig } from '../core/start/builtInConfig';
import { SimpleDataLoader } from '../core/storage/SimpleDataLoader';
import { EMAIL, MINUTE, pass, Shop, WAYS, type Way } from './testing/Shop';
import type { PaymentCode, PurchaseRecord } from './types';

const CANCEL = 'purchase_canceled_by_user';
const PENDING = 'purchase_pending';
const UNKNOWN = 'purchase_unknown_error';
const VALIDATORS = {
  iap: '/quillery/purchasevalidator',
  rustore: '/quillery/rustorepayments',
  yookassa: '/quillery/payments/validate',
};
const SIGN_IN_PAGE = { kind: 'lie', body: '<html>Sign in</html>' } as const;

type Mishap = (shop: Shop) => void;
const inStore =
  (outcome: 'cancel' | 'pending' | 'fail'): Mishap =>
  (shop) =>
    shop.store.controls.outcome.set(outcome);
const answered =
  (answer: 'after 4 minutes' | 'twice' | 'unreadable' | 'never'): Mishap =>
  (shop) =>
    shop.store.controls.answer.set(answer);
const inWidget =
  (outcome: 'ask' | 'cancel' | 'fail'): Mishap =>
  (shop) =>
    shop.servers.services.yooKassa.controls.outcome.set(outcome);
const meeting =
  (fault: Fault): Mishap =>
  (shop) =>
    shop.servers.faults.add({ path: VALIDATORS[shop.way], ...fault });
const rejected: Mishap = (shop) => shop.servers.services.payments.controls.verdict.set('rejected');

describe('a purchase', () => {
  const STORES: Way[] = ['iap', 'rustore'];
  type Fate = 'bought' | 'restored' | 'discarded' | 'unpaid';
  const cases: [
    name: string,
    ways: readonly Way[],
    mishap: Mishap,
    error: PaymentCode | undefined,
    fate: Fate,
  ][] = [
    ['without a mishap', WAYS, () => {}, undefined, 'bought'],
    ['cancelled', STORES, inStore('cancel'), CANCEL, 'unpaid'],
    ['declined', STORES, inStore('fail'), UNKNOWN, 'unpaid'],
    ['pending for a minute', STORES, inStore('pending'), PENDING, 'restored'],
    ['answered late', STORES, answered('after 4 minutes'), 'purchase_timeout', 'restored'],
    ['answered twice', STORES, answered('twice'), undefined, 'bought'],
    ['answered unreadably', STORES, answered('unreadable'), UNKNOWN, 'restored'],
    ['never answered', STORES, answered('never'), 'purchase_timeout', 'restored'],
    ['rejected by the server', STORES, rejected, 1, 'discarded'],
    ['with a sign-in page for a verdict', WAYS, meeting({ ...SIGN_IN_PAGE, times: 3 }), undefined, 'bought'],
    ['with empty verdicts', WAYS, meeting({ kind: 'lie', body: '', times: 99 }), PENDING, 'restored'],
    ['with the server blocked', WAYS, meeting({ kind: 'cut', times: 99 }), PENDING, 'restored'],
    [
      'with a passing error',
      ['iap'],
      meeting({ kind: 'lie', body: '{"error":"busy","transient":true}' }),
      undefined,
      'bought',
    ],
    ['with a verdict without a code', ['rustore'], meeting({ kind: 'lie', body: '{}' }), undefined, 'bought'],
    [
      'with another code than OK',
      ['rustore'],
      meeting({ kind: 'lie', body: '{"code":"NO"}' }),
      1,
      'discarded',
    ],
    ['cancelled in the widget', ['yookassa'], inWidget('cancel'), CANCEL, 'unpaid'],
    ['failed in the widget', ['yookassa'], inWidget('fail'), UNKNOWN, 'unpaid'],
    ['left unfinished in the widget', ['yookassa'], inWidget('ask'), CANCEL, 'unpaid'],
    [
      'with a refused address',
      ['yookassa'],
      (shop) => shop.servers.services.yooKassa.controls.email.set('refused'),
      'invalid_email',
      'unpaid',
    ],
    [
      'that cannot be created',
      ['yookassa'],
      meeting({ ...SIGN_IN_PAGE, path: '/quillery/yookassapayments/create' }),
      1,
      'unpaid',
    ],
  ];

  const rows = cases.flatMap(([name, ways, ...rest]) => ways.map((way) => [name, way, ...rest] as const));
  test.each(rows)('%s, by %s', (_name, way, mishap, error, fate) => {
    const shop = new Shop(way);
    expect(connector.payments.getName()).toBe(way);
    mishap(shop);
    shop.buy();
    pass(5 * MINUTE);
    expect(shop.errors).toEqual(error ? [error] : []);
    expect(connector.payments.getPurchaseState()).toBeUndefined();

    shop.servers.faults.clear();
    pass(20 * MINUTE);
    const isGiven = fate === 'bought' || fate === 'restored';
    const given = shop.given.map(({ restore, context }) => [restore ? 'restored' : 'bought', context]);
    expect(given).toEqual(isGiven ? [[fate, { type: 'offer' }]] : []);
    expect(shop.consumptions).toEqual(fate === 'unpaid' ? [] : [1]);
    expect(shop.metrics.filter(([name]) => name === 'c_purchase')).toHaveLength(isGiven ? 1 : 0);
    expect(
      shop.log.filter((line) => line.includes(EMAIL) || /(receipt|confirm)\.\w+[.-]\d/.test(line)),
    ).toEqual([]);
  });

  test.each(WAYS)('by %s is given once, after whichever step the app is killed', (way) => {
    const shop = new Shop(way);
    for (let steps = 0, isOver = false; !isOver; steps++) {
      const before = shop.given.length;
      shop.buy({ context: { type: `after ${steps}` } });
      for (let step = 0; step < steps; step++) vi.advanceTimersToNextTimer();
      isOver = shop.given.length > before && shop.consumptions.at(-1) === 1;
      shop.restart();
      pass(MINUTE);
      expect(shop.consumptions).toEqual(shop.given.map(() => 1));
      if (shop.given.length > before) expect(shop.given.at(-1)!.context).toEqual({ type: `after ${steps}` });
    }
    expect(shop.given.some(({ restore }) => restore)).toBe(true);
    expect(shop.errors).toEqual([]);
  });

  test('is refused for the first of its faults, and disturbs no running one', () => {
    const shop = new Shop('yookassa');
    shop.buy({ email: '' });
    expect(connector.payments.getInfo().pending).toEqual([]);
    shop.buy();
    shop.buy({ id: 'constructor' });
    shop.buy();
    pass(1000);
    connector.payments.disconnect();
    shop.buy();
    expect(shop.errors).toEqual([
      'email_required',
      'product_not_found',
      'purchase_already_open',
      'not_connected',
    ]);
    expect(shop.given).toHaveLength(1);
  });

  test('does not reach the store where no server could confirm it', () => {
    const shop = new Shop('iap', undefined, connectorAttributes('1.0.0', withoutServers));
    shop.buy();
    pass(MINUTE);
    expect([shop.errors, shop.store.listOrders()]).toEqual([['not_connected'], []]);
  });

  test('that is stopped while the server thinks comes as a restore, and both are reported', () => {
    const shop = new Shop('iap');
    meeting({ kind: 'stall', ms: 5000 })(shop);
    shop.buy();
    pass(1000);
    connector.payments.stopCurrentPurchase();
    pass(6000);
    expect(shop.given).toMatchObject([{ restore: true, pendingMatch: { by: 'id', choices: 1 } }]);
    expect(shop.metrics).toMatchObject([
      [
        `c_payments_error_${UNKNOWN}`,
        { productId: 'gold500', error: 'terminated_validate', details: { usd: 2.99 } },
      ],
      ['c_payments_late_success', { details: { stage: 'validate' } }],
      ['c_purchase', undefined],
    ]);
  });

  const fates: [name: string, way: Way, arrange: Mishap, reopen: Mishap][] = [
    ['whose answer was lost, when the store refuses the next', 'iap', answered('never'), () => {}],
    ['whose answer was garbled, when the store refuses the next', 'iap', answered('unreadable'), () => {}],
    [
      'by card, when the next is left unpaid',
      'yookassa',
      (shop) => {
        inWidget('ask')(shop);
        meeting({ kind: 'cut', path: '/quillery/payments/restore', times: Infinity })(shop);
      },
      (shop) => shop.servers.services.yooKassa.controls.settle.run({ outcome: 'pay' }),
    ],
  ];
  test.each(fates)('%s, still buys what it was for', (_name, way, arrange, pay) => {
    const shop = new Shop(way);
    arrange(shop);
    shop.buy({ context: { type: 'basket' } });
    pass(1000);
    pay(shop);
    connector.payments.stopCurrentPurchase();
    shop.buy({ context: { type: 'lot' } });
    pass(1000);
    shop.restart();
    shop.servers.faults.clear();
    pass(20 * MINUTE);
    expect(shop.given.map(({ context }) => context)).toEqual([{ type: 'basket' }]);
    expect(shop.consumptions).toEqual([1]);
  });

  test('that was announced buys what it was for, though the app dies before the store has refused the next', () => {
    const shop = new Shop('iap');
    inStore('pending')(shop);
    shop.buy({ context: { type: 'basket' } });
    pass(1000);
    shop.phone.react('PurchasesPlugin.purchase', { isLost: true });
    shop.buy({ context: { type: 'lot' } });
    pass(1000);
    shop.restart();
    shop.store.controls.settle.run({});
    pass(20 * MINUTE);
    expect(shop.given.map(({ context }) => context)).toEqual([{ type: 'basket' }]);
  });

  test('has no time limit while the store covers the game', () => {
    const shop = new Shop('iap', ({ store }) => store.controls.outcome.set('ask'));
    shop.buy();
    pass(10 * MINUTE);
    shop.phone.sheets.press('pay');
    pass(1000);
    expect([shop.errors, shop.given.length]).toEqual([[], 1]);
  });

  test('is booked without its receipt, and counted at the market rate', () => {
    const shop = new Shop('iap', ({ phone }) => phone.plugins.purchases.controls.currency.set('JPY'), {
      'manual-log-payments': 'false',
    });
    const answer = vi.spyOn(shop.servers, 'answer');
    shop.buy({ id: 'gold1800' });
    pass(1000);
    const { body } = answer.mock.calls.find(([{ path }]) => path.includes('/payments/add/android/'))![0];
    expect(JSON.parse(body!)).toMatchObject({ version: 2, purchase: { productId: 'g1800', state: 2 } });
    expect(body).not.toContain('receipt');
    expect(shop.metrics[0]).toMatchObject(['c_payments', { price: 9.99, textPrice: '1598 JPY' }]);
  });
});

describe('a restore', () => {
  const plant = (shop: Shop, ...ids: string[]) => {
    for (const productId of ids) shop.store.controls.plant.run({ productId });
  };

  test('brings one purchase after the other, and none while the game still gives one', () => {
    const shop = new Shop('iap');
    shop.consumes = false;
    plant(shop, 'g500', 'kit1');
    pass(2 * MINUTE);
    expect(shop.given).toHaveLength(1);
    connector.payments.consumeCallback(shop.given[0]!);
    pass(11_000);
    expect(shop.given.map(({ productId }) => productId)).toEqual(['g500', 'kit1']);
    expect(shop.servers.services.payments.listBookings()).toMatchObject([{ state: 4 }]);
  });

  test('brings what was redeemed with codes, which has no order id, and tells only the validator its token', () => {
    const shop = new Shop('iap');
    const answer = vi.spyOn(shop.servers, 'answer');
    // The store fails to close the first one, and so offers it again.
    shop.phone.react('PurchasesPlugin.consumePurchase', { code: 1, times: 1 });
    const { redeem } = shop.phone.plugins.purchases.controls;
    for (const productId of ['g500', 'g1800']) redeem.run({ productId });
    plant(shop, 'kit1');
    pass(MINUTE);
    expect(shop.given.map(({ productId }) => productId)).toEqual(['g500', 'g1800', 'kit1']);
    expect(shop.consumptions).toEqual([1, 1, 1]);
    const sent = answer.mock.calls.flatMap(([{ path, body }]) => (path.includes('validator') ? [] : body));
    expect([shop.log, sent, JSON.stringify(shop.metrics)].join()).not.toMatch(/receipt\.\w/);
  });

  test('does not wait for a clock that was set back to catch up with the last purchase', () => {
    const shop = new Shop('iap');
    shop.consumes = false;
    shop.buy();
    pass(1000);
    vi.setSystemTime(Date.now() - 24 * 60 * MINUTE);
    plant(shop, 'kit1');
    pass(11 * MINUTE);
    expect(shop.given.map(({ productId }) => productId)).toContain('kit1');
  });

  test('closes again what the store has failed to close, and does not give it again', () => {
    const shop = new Shop('iap');
    shop.phone.react('PurchasesPlugin.consumePurchase', { code: 1 });
    shop.buy();
    pass(1000);
    shop.restart();
    expect([shop.given.length, shop.consumptions]).toEqual([1, [1]]);
  });

  test('that is slow does not repeat the purchase that was made meanwhile', () => {
    const shop = new Shop('iap');
    plant(shop, 'g500');
    const purchase = { orderId: shop.store.listOrders()[0]!.orderId, receipt: { purchaseToken: 'a.g500.b' } };
    meeting({ kind: 'stall', ms: 9000 })(shop);
    connector.payments.restoreCallback(() => {});
    pass(100);
    shop.phone.react('PurchasesPlugin.purchase', { data: { purchase } });
    shop.buy();
    pass(MINUTE);
    expect(shop.given).toHaveLength(1);
  });

  test('that is slow does not take the poll away from a card payment', () => {
    const shop = new Shop('yookassa');
    shop.servers.faults.add({ kind: 'stall', path: '/quillery/payments/restore', ms: 3000 });
    meeting({ kind: 'stall', ms: 5000 })(shop);
    connector.payments.restoreCallback(() => {});
    shop.buy();
    pass(MINUTE);
    expect([shop.given.length, shop.consumptions, connector.payments.getPurchaseState()]).toEqual([
      1,
      [1],
      undefined,
    ]);
  });

  test.each([
    ['iap', 'rustore'],
    ['iap', 'yookassa'],
    ['rustore', 'iap'],
    ['yookassa', 'iap'],
  ] as const)(
    'brings a payment that was begun by %s when the country has changed to one of %s',
    (from, to) => {
      const shop = new Shop(from, ({ store }) => store.controls.outcome.set('pending'));
      const { country, configuration, yooKassa } = shop.servers.services;
      yooKassa.controls.outcome.set('ask');
      shop.buy();
      pass(10_000);
      country.controls.code.set(to === 'iap' ? 'DE' : 'RU');
      configuration.controls.rustore.set(to === 'yookassa' ? 'absent' : 'present');
      shop.restart();
      expect([connector.payments.getName(), shop.given]).toEqual([to, []]);
      yooKassa.controls.settle.run({ outcome: 'pay' });
      pass(20 * MINUTE);
      expect(shop.given).toMatchObject([{ method: from, context: { type: 'offer' } }]);
      expect(connector.payments.getProduct(shop.given[0]!.productId)?.itemId).toBe('gold500');
      expect(shop.consumptions).toEqual([1]);
    },
  );

  test('brings a payment of RuStore when a null has taken that store out of the configuration', () => {
    const shop = new Shop('rustore', ({ store }) => store.controls.outcome.set('pending'));
    shop.buy();
    pass(10_000);
    const json = JSON.stringify({ ...builtInConfig, android: { ...builtInConfig.android, rustore: null } });
    shop.servers.services.configuration.controls.replace.run({ file: 'quillery/config.json', json });
    shop.restart();
    pass(20 * MINUTE);
    expect([connector.payments.getName(), shop.given.length, shop.consumptions]).toEqual([
      'yookassa',
      1,
      [1],
    ]);
  });

  test('brings a guest’s card payment to the account that the guest has signed in to before the bank has answered', () => {
    const shop = new Shop('yookassa', inWidget('ask'));
    shop.buy();
    pass(500);
    shop.phone.react('AndroidSocialPlugin.login', { data: { userId: '1', accessToken: 'token' } });
    connector.social.loginCallback(() => {}, { source: 'android' });
    pass(1000);
    expect(connector.platform.withTmpID()).toBe(false);
    shop.servers.services.yooKassa.controls.settle.run({ outcome: 'pay' });
    shop.restart();
    pass(10 * MINUTE);
    expect([shop.given, shop.consumptions]).toMatchObject([[{ context: { type: 'offer' } }], [1]]);
  });

  test('waits for a game that listens late', () => {
    const shop = new Shop('iap');
    plant(shop, 'g500');
    shop.restart({ listens: false });
    shop.listen();
    pass(20_000);
    expect(shop.given).toHaveLength(1);
  });

  test('gives a new installation what the account owns for good', () => {
    const shop = new Shop('iap');
    for (const id of ['gold500', 'noAds', 'subsMonth']) {
      shop.buy({ id });
      pass(1000);
    }
    shop.phone.reinstallApp();
    shop.restart();
    pass(MINUTE);
    expect(shop.given.slice(3)).toMatchObject([{ productId: 'noads', restore: true }]);

    const verdicts: unknown[] = [];
    const ask = (tokens: object) =>
      connector.payments.getSubscriptionStatus({ tokens }, ({ active }) => verdicts.push(active));
    let tokens = {};
    connector.payments.on('subscriptionTokensLoaded', ([token]) => {
      tokens = { [token!.name]: token };
    });
    ask(tokens);
    connector.payments.restoreCompletedTransactions(() => {});
    pass(100);
    ask(tokens);
    pass(100);
    shop.servers.services.subscriptions.controls.runOut.run({});
    ask(tokens);
    pass(100);
    expect([Object.keys(tokens), verdicts]).toEqual([['subsMonth'], [true, false]]);
  });
});

describe('the widget', () => {
  test('counts as closed at the next touch, and a cancelled payment ends at once', () => {
    const shop = new Shop('yookassa', inWidget('cancel'));
    shop.phone.react('YooKassaPlugin.openWidget', {});
    shop.buy();
    pass(10 * MINUTE);
    expect(shop.errors).toEqual([]);
    connector.notifyActive();
    pass(100);
    expect(shop.errors).toEqual([CANCEL]);
  });

  test('left unpaid holds the game for seconds, and a payment that was late to be known still arrives', () => {
    const shop = new Shop('yookassa', inWidget('ask'));
    shop.buy();
    pass(6000);
    expect([shop.errors, connector.payments.getPurchaseState()]).toEqual([[CANCEL], undefined]);
    shop.servers.services.yooKassa.controls.settle.run({ outcome: 'pay' });
    pass(MINUTE);
    expect([shop.given.length, shop.consumptions]).toEqual([1, [1]]);
  });

  test('gets its keys encoded, and is not opened for a purchase that was stopped', () => {
    const shop = new Shop('yookassa', ({ phone }) =>
      phone.plugins.yooKassaWidget.controls.outcome.set('ask'),
    );
    const payment = {
      paymentId: '../a&b',
      status: 'pending',
      confirmation: { confirmation_token: 'x&modal=true' },
    };
    meeting({
      kind: 'lie',
      body: JSON.stringify({ payment }),
      path: '/quillery/yookassapayments/create',
      times: 2,
    })(shop);
    shop.buy();
    connector.payments.stopCurrentPurchase();
    pass(100);
    expect(shop.phone.sheets.top).toBeUndefined();

    shop.buy();
    pass(100);
    const { pathname, searchParams } = new URL(shop.phone.sheets.top!.address!);
    expect(pathname).toBe('/res/yookassa/yookassa-widget.html');
    expect(Object.fromEntries(searchParams)).toEqual({
      confirmation_token: 'x&modal=true',
      payment_id: '../a&b',
      finish_url: expect.stringContaining('?app_link=vandrel%3A%2F%2Fquillery&paymentId=..%2Fa%26b'),
      modal: 'false',
    });
    shop.phone.sheets.press('close');
    pass(100);
    expect(shop.servers.services.network.controls.requests.entries).toContain(
      '200 GET /quillery/yookassapayments/get/..%2Fa%26b',
    );
  });

  test.each([
    [5, true],
    [6, false],
  ])(
    'a consumption that is put off %i times is answered, though the next purchase begins',
    (times, isDone) => {
      const shop = new Shop('yookassa');
      shop.consumes = false;
      shop.buy();
      pass(1000);
      meeting({ kind: 'lie', body: '{}', path: '/quillery/payments/consume', times })(shop);
      const answers: boolean[] = [];
      connector.payments.consumeCallback(shop.given[0]!, (result) => answers.push(Boolean(result)));
      shop.buy();
      pass(MINUTE);
      expect(answers).toEqual([isDone]);
    },
  );
});

describe('the stored record', () => {
  const bought = (paymentId?: string) => ({ productId: 'g500', paymentId }) as PurchaseRecord;

  test('gives a purchase the context of its id, or else the newest that is free', () => {
    new Shop('iap');
    const pending = ['old', 'free', 'bound'].map((type) => ({
      productId: 'g500',
      context: type,
      paymentId: type === 'bound' ? 'A' : undefined,
    }));
    connector.payments.updateInfo({ pending });
    const contexts = ['A', 'B', 'tmp1', undefined].map((id) =>
      connector.payments.getPaymentContext(bought(id)),
    );
    expect(contexts).toEqual(['bound', 'free', 'bound', 'bound']);
  });

  test('loses only what is damaged, too old or too much', () => {
    const shop = new Shop('iap');
    const old = { productId: 'kit1', time: Date.now() - 31 * 24 * 60 * MINUTE };
    const ids = Array.from({ length: 40 }, (_, index) => `id${index}`);
    const record = { pending: [null, old, { productId: 'g500' }], consumed: [...ids, {}], logged: 7 };
    connector.dataLoader.save(SimpleDataLoader.TYPES.PAYMENTS, record);
    shop.restart();
    expect(connector.payments.getInfo()).toEqual({
      pending: [{ productId: 'g500', time: expect.any(Number) }],
      consumed: ids.slice(10),
      logged: [],
    });
  });

  test('keeps the context of a running purchase when the server’s copy replaces it', () => {
    const shop = new Shop('iap');
    meeting({ kind: 'stall', ms: 5000 })(shop);
    shop.buy();
    connector.payments.updateInfo({});
    pass(100);
    shop.restart();
    expect(shop.given).toMatchObject([{ context: { type: 'offer' } }]);
  });
});
