import { describe, expect, test, vi } from 'vitest';
import { SYNC_MS, serverCopy } from '../../system/progress/testing/phones';
import { collectErrors, pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Buyer, START_COINS, WAYS, type Way, withServerTrouble } from '../testing/Buyer';

const MINUTE = 60_000;
const PACK = 500;

/** Paths of the payments server for each step, by way. */
const PATHS: Record<Way, { validate: string; close: string }> = {
  'app store': { validate: '/quillery/purchasevalidator', close: '/quillery/payments/add' },
  RuStore: { validate: '/quillery/rustorepayments', close: '/quillery/payments/add' },
  card: { validate: '/quillery/payments/validate', close: '/quillery/payments/consume' },
};
const CARD_STATUS = '/quillery/yookassapayments/get';
const LOGIN_PAGE = '<html>Sign in to the network</html>';

type Mishap = [name: string, arrange: (buyer: Buyer) => void];

const OF_SERVERS: Mishap[] = [
  ['all goes well', () => {}],
  [
    'the validation is late',
    ({ app, way }) => app.servers.faults.add({ kind: 'stall', path: PATHS[way].validate, ms: 8000 }),
  ],
  [
    'the validation is malformed',
    ({ app, way }) => app.servers.faults.add({ kind: 'lie', path: PATHS[way].validate, body: LOGIN_PAGE }),
  ],
  [
    'the validation never comes',
    ({ app, way }) => app.servers.faults.add({ kind: 'cut', path: PATHS[way].validate, times: Infinity }),
  ],
];
const OF_STORES = (['after 4 minutes', 'twice', 'unreadable', 'never'] as const).map(
  (answer): Mishap => [`the store answers: ${answer}`, ({ till }) => till.answer.set(answer)],
);
const OF_CARDS: Mishap[] = [
  ['the status is late', ({ app }) => app.servers.faults.add({ kind: 'stall', path: CARD_STATUS, ms: 8000 })],
  [
    'the status is malformed',
    ({ app }) => app.servers.faults.add({ kind: 'lie', path: CARD_STATUS, body: LOGIN_PAGE }),
  ],
  [
    'the status never comes',
    ({ app }) => app.servers.faults.add({ kind: 'cut', path: CARD_STATUS, times: Infinity }),
  ],
  [
    'the widget closes twice',
    ({ app }) => setTimeout(() => app.phone.send('YooKassaPayments.widgetClosed'), 1),
  ],
];

/** By card, the widget is open while the payment is pending; the player pays in it at the next step. */
function beginPurchase(buyer: Buyer): void {
  buyer.card.outcome.set('ask');
  const { settle } = buyer.card;
  buyer.app.phone.sheets.onChange(() => settle.run({ outcome: 'pay' }));
  buyer.buys();
}

/** Changes with every step of the road. */
function describeRoad(buyer: Buyer): string {
  const requests = buyer.app.requests.filter(({ path }) => /payments|purchase/.test(path));
  const { gain, consumptions, answers } = buyer;
  const pending = vandrel.paymentsLogic.pendingPurchaseToRestore?.paymentId;
  const events = buyer.app.phone.events.length;
  return JSON.stringify([
    connector.payments.getPurchaseState(),
    requests.length,
    events,
    gain,
    consumptions,
    answers,
    pending,
  ]);
}

/** Timer by timer. False when nothing happens for minutes: the road has ended. */
function takeStep(buyer: Buyer): boolean {
  const before = describeRoad(buyer);
  const end = Date.now() + (buyer.gain ? 5000 : 4.5 * MINUTE);
  while (Date.now() < end) {
    if (buyer.app.window) buyer.app.closeWindow();
    vi.advanceTimersToNextTimer();
    if (describeRoad(buyer) !== before) return true;
  }
  return false;
}

/** After a restart with store and servers sound again. */
function expectOneDelivery(buyer: Buyer, when: string): void {
  buyer.app.servers.faults.clear();
  buyer.comesBack();
  buyer.till.answer.set('at once');
  buyer.waits(45_000);
  const payments = buyer.consumptions.length;
  const look = () => ({
    gain: buyer.gain,
    history: vandrel.paymentsHistory.ids.length,
    consumptions: buyer.consumptions,
    focus: vandrel.focusManager.getFocus(),
  });
  const after = (count: number) => ({
    gain: count * PACK,
    history: count,
    consumptions: Array(count).fill(1),
    focus: false,
  });
  expect(look(), when).toEqual(after(payments));

  buyer.card.outcome.set('pay');
  buyer.buys();
  buyer.waits(3000);
  expect(look(), `the next purchase, ${when}`).toEqual(after(payments + 1));
}

describe.each(WAYS)('paying by %s', (way) => {
  const mishaps = [...OF_SERVERS, ...(way === 'card' ? OF_CARDS : OF_STORES)];

  test.each(mishaps)('%s, and the app is killed after any step', (_name, arrange) => {
    // Retries of one request are all alike; the last run goes to the end of the road.
    for (const steps of [0, 1, 2, 3, 4, 5, 6, 7, 8, 40]) {
      const buyer = new Buyer(way);
      arrange(buyer);
      beginPurchase(buyer);
      let taken = 0;
      withServerTrouble(() => {
        while (taken < steps && takeStep(buyer)) taken++;
      });
      if (taken < steps || steps === 40) expect(buyer.consumptions).toHaveLength(1);
      expectOneDelivery(buyer, `killed after ${taken} steps`);
      if (taken < steps) break;
    }
  });

  test('the app is killed after any write of a purchase', () => {
    for (let writes = 0, isDead = true; isDead; writes++) {
      const buyer = new Buyer(way);
      buyer.app.dieAfterWrites(writes);
      beginPurchase(buyer);
      withServerTrouble(() => pass(200));
      isDead = buyer.app.isDead;
      if (!isDead) expect(buyer.gain).toBe(PACK);
      expectOneDelivery(buyer, `killed after ${writes} writes`);
    }
  });

  test('the app is killed after any write of a restore', () => {
    for (let writes = 0, isDead = true; isDead; writes++) {
      const buyer = new Buyer(way);
      buyer.app.servers.faults.add({ kind: 'cut', path: PATHS[way].validate });
      beginPurchase(buyer);
      pass(200);
      buyer.app.restart();
      pass(2000);
      expect(vandrel.paymentsLogic.pendingPurchaseToRestore).toBeDefined();
      buyer.app.dieAfterWrites(writes);
      withServerTrouble(() => {
        buyer.app.showMap();
        pass(200);
      });
      isDead = buyer.app.isDead;
      if (!isDead) expect(buyer.gain).toBe(PACK);
      expectOneDelivery(buyer, `killed after ${writes} writes`);
    }
  });

  test('the phone is too full to store it, but not to tell the server', () => {
    const buyer = new Buyer(way);
    buyer.waits(SYNC_MS);
    vi.spyOn(buyer.app.phone.appStore, 'set').mockImplementation(() => {
      throw new Error('full');
    });
    collectErrors(() => {
      beginPurchase(buyer);
      buyer.waits(2 * SYNC_MS);
    });
    expect(serverCopy(buyer.app)?.users).toMatchObject({ gold: START_COINS + PACK });
    expectOneDelivery(buyer, 'after space was freed');
  });

  test('the request that closes the purchase is lost', () => {
    const buyer = new Buyer(way);
    buyer.app.servers.faults.add({ kind: 'cut', path: PATHS[way].close, times: Infinity });
    beginPurchase(buyer);
    withServerTrouble(() => buyer.waits(MINUTE));
    expect(buyer.gain).toBe(PACK);
    expectOneDelivery(buyer, 'after the restart');
  });
});
