import { describe, expect, test, vi } from 'vitest';
import { addEntry } from '../../core/addEntry';
import { Meta } from '../../player/locations/Meta';
import type { EmailWindow } from '../../social/login/EmailWindow';
import { collectErrors, pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Products } from '../products/Products';
import { Buyer, type Way, withServerTrouble } from '../testing/Buyer';
import { Restorable, type RestorableOptions } from './Restorable';

const MINUTE = 60_000;
const THANKS = 'Product.YouBought';

const verdict = (is: 'rejected' | 'not known yet') => (buyer: Buyer) =>
  buyer.app.servers.services.payments.controls.verdict.set(is);
const fault = (path: string, body: string) => (buyer: Buyer) =>
  buyer.app.servers.faults.add({ kind: 'lie', path: `/quillery${path}`, body });
/** The player's choice in the widget. */
const inWidget = (outcome: 'pay' | 'cancel' | 'fail') => (buyer: Buyer) => {
  buyer.card.outcome.set('ask');
  buyer.app.phone.sheets.onChange(() => buyer.card.settle.run({ outcome }));
};

interface Result {
  /** In the first five minutes. */
  windows?: string[];
  banner?: string;
  /** What the seller hears. */
  isBought?: true;
  coins?: number;
  consumptions?: number[];
}

const BOUGHT: Result = { windows: ['reward'], banner: THANKS, isBought: true, coins: 500, consumptions: [1] };
const restoredAfter = (alert: string): Result => ({
  windows: [alert, 'restored'],
  banner: THANKS,
  coins: 500,
  consumptions: [1],
});
const CANCELLED: Result = { banner: 'PurchaseError.cancelled' };
const REJECTED: Result = { windows: ['PurchaseError.ContactSupport'], consumptions: [1] };
const UNCONFIRMED: Result = { windows: ['PurchaseError.Pending'], consumptions: [0] };

const answers: [way: Way, answer: string, arrange: (buyer: Buyer) => void, result: Result][] = [
  ['app store', 'paid', () => {}, BOUGHT],
  ['app store', 'paid, and told twice', ({ till }) => till.answer.set('twice'), BOUGHT],
  ['app store', 'cancelled', ({ till }) => till.outcome.set('cancel'), CANCELLED],
  [
    'app store',
    'card declined',
    ({ till }) => till.outcome.set('fail'),
    { windows: ['PurchaseError.Unknown'] },
  ],
  [
    'app store',
    'pending for a minute',
    ({ till }) => till.outcome.set('pending'),
    restoredAfter('PurchaseError.Pending'),
  ],
  [
    'app store',
    'told after the time-out',
    ({ till }) => till.answer.set('after 4 minutes'),
    restoredAfter('PurchaseError.Timeout'),
  ],
  [
    'app store',
    'paid, but never told',
    ({ till }) => till.answer.set('never'),
    restoredAfter('PurchaseError.Timeout'),
  ],
  ['app store', 'receipt rejected', verdict('rejected'), REJECTED],
  ['app store', 'receipt not known yet', verdict('not known yet'), UNCONFIRMED],
  ['app store', "a network's login page for a verdict", fault('/purchasevalidator', '<html>'), BOUGHT],
  [
    'app store',
    'not connected',
    () => connector.payments.disconnect(),
    { windows: ['PurchaseError.NotConnected'] },
  ],
  ['RuStore', 'paid', () => {}, BOUGHT],
  ['RuStore', 'cancelled', ({ till }) => till.outcome.set('cancel'), CANCELLED],
  ['RuStore', 'receipt rejected', verdict('rejected'), REJECTED],
  [
    'RuStore',
    'the server cannot be reached',
    ({ app }) => {
      app.isOnline = false;
    },
    UNCONFIRMED,
  ],
  ['card', 'paid in the widget', inWidget('pay'), BOUGHT],
  ['card', 'cancelled in the widget', inWidget('cancel'), CANCELLED],
  ['card', 'the widget left unpaid', ({ card }) => card.outcome.set('ask'), CANCELLED],
  ['card', 'the widget has failed', inWidget('fail'), { windows: ['PurchaseError.UnknownContactSupport'] }],
  [
    'card',
    'address refused',
    ({ card }) => card.email.set('refused'),
    { windows: ['PurchaseError.InvalidEmail'] },
  ],
  [
    'card',
    'the server cannot be reached',
    ({ app }) => {
      app.isOnline = false;
    },
    { windows: ['PurchaseError.ContactSupport'] },
  ],
];

test.each(answers)('%s, %s: what the player sees and gets', (way, _answer, arrange, result) => {
  const { windows = [], banner, isBought = false, coins = 0, consumptions = [] } = result;
  const buyer = new Buyer(way);
  arrange(buyer);
  buyer.buys();
  withServerTrouble(() => buyer.waits(5 * MINUTE));
  expect(buyer.windows).toEqual(windows);
  expect(buyer.banners.at(-1)).toBe(banner);
  expect(buyer.answers).toEqual([isBought]);
  expect([buyer.gain, buyer.consumptions]).toEqual([coins, consumptions]);
  expect(vandrel.focusManager.isFocused()).toBe(false);
});

describe('a purchase', () => {
  test('is told to the statistics once, and makes a payer', () => {
    const buyer = new Buyer();
    vi.spyOn(vandrel.user, 'getDaysSinceRegistration').mockReturnValue(2);
    const experiments = vi.spyOn(vandrel.abExperiments, 'allLogEvent');
    buyer.buys('starterPack', { type: 'starter_pack', name: 'Pack' });
    buyer.waits(2000);
    expect(buyer.listEvents('payments')).toMatchObject([
      { productId: 'starterPack', price: 4.99, textPrice: '4.99 USD', itemId: 'starter_pack', method: 'iap' },
    ]);
    expect(buyer.listEvents('product_consume_success')).toHaveLength(1);
    const values = experiments.mock.calls.map(([name]) => name).filter((name) => name.startsWith('ltv_'));
    expect(values).toEqual(['ltv_3', 'ltv_7', 'ltv_30']);
    expect(vandrel.paymentsHistory.classify()).toBe(vandrel.PaymentsHistory.BRACKET_WEAK);
  });

  test('of a subscription is no payment, and opens no window', () => {
    const buyer = new Buyer();
    buyer.buys('subsMonth');
    buyer.waits(2000);
    expect([buyer.answers, buyer.windows]).toEqual([[true], []]);
    expect(buyer.listEvents('subscription_bought')).toHaveLength(1);
    expect([buyer.listEvents('payments'), vandrel.paymentsHistory.isPayer()]).toEqual([[], false]);
  });

  test('during another is refused, and the first goes on', () => {
    const buyer = new Buyer();
    buyer.buys();
    buyer.buys('gold1800');
    buyer.waits(5000);
    expect([buyer.answers, buyer.gain]).toEqual([[false, true], 500]);
    expect(buyer.windows).toEqual(['PurchaseError.AlreadyOpen', 'reward']);
    expect(vandrel.focusManager.isFocused()).toBe(false);
  });

  test("does not begin while the server's copy is being loaded", () => {
    const buyer = new Buyer();
    connector.synchronizer.status = 'pull';
    buyer.buys();
    expect([buyer.answers, buyer.windows, buyer.listEvents('product_open')]).toEqual([[false], [], []]);
  });

  test('under a focus that lets no window in is still given', () => {
    const buyer = new Buyer();
    vandrel.focusManager.display({ focus: 'important', important: true, action: () => {} });
    buyer.buys();
    pass(500);
    expect([buyer.windows, buyer.gain, buyer.consumptions]).toEqual([[], 500, [1]]);
  });

  test('is stored and consumed even if the seller fails', () => {
    const buyer = new Buyer();
    const fail = () => {
      throw new Error('broken tile');
    };
    const errors = collectErrors(() => {
      vandrel.Product.CreateById('gold500')!.buy(fail);
      pass(500);
    });
    expect([errors, buyer.gain, buyer.consumptions]).toEqual([['Error: broken tile'], 500, [1]]);
  });

  test('is known as paid though the statistics fail', () => {
    const buyer = new Buyer();
    vi.spyOn(vandrel.abExperiments, 'allLogEvent').mockImplementation((name) => {
      if (name === 'payments') throw new Error('broken statistics');
    });
    const errors = collectErrors(() => {
      buyer.buys();
      pass(500);
    });
    expect([errors, buyer.gain]).toEqual([['Error: broken statistics'], 500]);
    // What tells bought coins from won ones when another account signs in.
    expect(vandrel.syncedStorage.load('bought')).toMatchObject([{ id: 'gold500', hard: 500 }]);
    expect(vandrel.paymentsHistory.ids).toEqual(['gold500']);
  });

  test.each([
    ['purchase', 'pay', [true]],
    ['error:purchase', 'cancel', [false]],
  ] as const)('ends though a listener of "%s" fails', (event, outcome, answers) => {
    const buyer = new Buyer();
    buyer.till.outcome.set(outcome);
    connector.payments.on(event, () => {
      throw new Error('broken statistics');
    });
    const errors = collectErrors(() => {
      buyer.buys();
      pass(2000);
    });
    expect([errors.length, buyer.answers, vandrel.paymentsLogic.overlay]).toEqual([1, answers, undefined]);
  });

  const losses: [name: string, lose: () => void][] = [
    ['the storage has failed', () => vandrel.dataLoader.setEnabled(false)],
    [
      'a second copy of the game has taken the storage',
      () => vi.spyOn(vandrel.playInTwoTabs, 'isSessionAlive').mockReturnValue(false),
    ],
  ];
  test.each(losses)('stays open for the next start when %s', (_name, lose) => {
    const buyer = new Buyer();
    lose();
    buyer.buys();
    pass(1000);
    expect(buyer.consumptions).toEqual([0]);
    buyer.comesBack();
    buyer.waits(5000);
    expect([buyer.gain, buyer.consumptions]).toEqual([500, [1]]);
  });

  test('with a refused address forgets it, so that the next one asks again', () => {
    const buyer = new Buyer('card');
    buyer.card.email.set('refused');
    buyer.buys();
    buyer.waits(2000);
    buyer.buys();
    buyer.waits(3000);
    expect(buyer.windows).toEqual(['PurchaseError.InvalidEmail', 'PurchaseError.EmailRequired']);

    buyer.buys();
    vandrel.focusManager.distract({ focus: 'other', action: (next) => next() });
    buyer.waits(2000);

    buyer.card.email.set('taken');
    buyer.buys();
    (buyer.app.window as EmailWindow).callback('bob@mail.test');
    buyer.waits(3000);
    expect([buyer.answers, buyer.gain]).toEqual([[false, false, false, true], 500]);
    expect(vandrel.focusManager.isFocused()).toBe(false);
  });
});

describe('the overlay', () => {
  test.each([
    ['app store', 'PaymentOverlay.waiting'],
    ['card', 'PaymentOverlay.waitingCard'],
  ] as const)('says what the game waits for: %s', (way, text) => {
    const buyer = new Buyer(way);
    buyer.till.outcome.set('ask');
    buyer.app.phone.plugins.yooKassaWidget.controls.outcome.set('ask');
    buyer.card.outcome.set('ask');
    buyer.buys();
    pass(5000);
    expect(vandrel.paymentsLogic.overlay!.textKey).toBe(text);
  });

  const waits: [name: string, way: Way, path: string | undefined, text: string, cancelMs: number][] = [
    ['the store', 'app store', undefined, 'PaymentOverlay.slow', 10_000],
    ['the validation', 'app store', '/quillery/purchasevalidator', 'PaymentOverlay.validating', 15_000],
    ['the validation of a card', 'card', '/quillery/payments/validate', 'PaymentOverlay.validating', 7000],
  ];
  test.each(waits)(
    'lets the player give up waiting for %s after a minute, however the phone is turned',
    (_name, way, path, text, cancelMs) => {
      const buyer = new Buyer(way);
      if (path) buyer.app.servers.faults.add({ kind: 'cut', path, times: Infinity });
      else buyer.till.answer.set('never');
      buyer.buys();
      const overlay = vandrel.paymentsLogic.overlay!;
      pass(59_000);
      vandrel.resolution.resizeScene();
      overlay.cancel();
      expect([overlay.cancelling, overlay.textKey]).toEqual([false, text]);
      pass(2000);
      overlay.cancel();
      vandrel.resolution.resizeScene();
      pass(cancelMs - 200);
      expect(buyer.answers).toEqual([]);
      pass(400);
      expect([buyer.answers, buyer.windows]).toEqual([[false], ['PurchaseError.Terminated']]);

      buyer.app.servers.faults.clear();
      buyer.waits(5 * MINUTE);
      expect([buyer.gain, buyer.consumptions]).toEqual([500, [1]]);
    },
  );
});

describe('a restore', () => {
  const SALE = { type: 'sale', stage: 2 };
  const boughtReward = () => ({ hard: 70 });
  const find = () => 'the sale';

  /** Paid, and killed before the store's answer. */
  function loseAnswer(buyer: Buyer, ...purchase: Parameters<Buyer['buys']>): void {
    buyer.till.answer.set('never');
    buyer.buys(...purchase);
    pass(200);
    buyer.app.restart();
  }

  const sellers: [
    name: string,
    itemId: string,
    later: RestorableOptions<string> | undefined,
    outcome: string,
    coins: number,
  ][] = [
    ['of coins', 'gold500', undefined, 'product_reward', 500],
    ['of a kit that no seller has signed', 'kit10', undefined, 'restore_reward', 1750],
    ['of a piggy bank that no seller has signed', 'piggybank500', undefined, 'restore_reward', 270],
    ['from a seller that is gone', 'kit10', {}, 'context_reward', 70],
    [
      'from a seller that still sells',
      'kit10',
      {
        find,
        give(_sale, { stage }, done) {
          vandrel.user.earnHard('sale', stage!);
          done();
        },
      },
      'given',
      2,
    ],
    ['of what the seller has given already', 'kit10', { find, isOwned: () => true }, 'already_owned', 0],
    [
      'of what the seller has given already, as its own steps tell',
      'kit10',
      { listActions: (_product, _context, done) => Restorable.AlreadyOwnedActions(done) },
      'already_owned',
      0,
    ],
  ];
  test.each(sellers)('%s', (_name, itemId, later, outcome, coins) => {
    const buyer = new Buyer();
    addEntry(Restorable.BY_TYPE, 'sale', new Restorable({ boughtReward, location: 'main' }));
    loseAnswer(buyer, itemId, later && SALE);
    if (later) addEntry(Restorable.BY_TYPE, 'sale', new Restorable(later));
    buyer.app.showMap();
    buyer.waits(3000);
    expect(buyer.listEvents('product_restore')).toMatchObject([{ productId: itemId, itemId: outcome }]);
    expect([buyer.gain, buyer.consumptions, vandrel.paymentsHistory.ids]).toEqual([coins, [1], [itemId]]);
  });

  test('is not given again when the app dies while the seller shows it', () => {
    const buyer = new Buyer();
    loseAnswer(buyer, 'kit10', SALE);
    addEntry(
      Restorable.BY_TYPE,
      'sale',
      new Restorable({ find, give: () => vandrel.user.earnHard('sale', 9) }),
    );
    buyer.app.showMap();
    pass(3000);
    expect([buyer.gain, buyer.consumptions]).toEqual([9, [0]]);
    buyer.comesBack();
    buyer.waits(3000);
    expect([buyer.gain, buyer.consumptions, buyer.banners]).toEqual([9, [1], []]);
  });

  const forgetProduct = () => delete Products.kit10;
  const unknown: [
    name: string,
    forget: () => void,
    context: typeof SALE | undefined,
    coins: number,
    consumed: number,
  ][] = [
    ["a product that this release does not know gives the seller's reward", forgetProduct, SALE, 70, 1],
    ['a product that this release does not know stays open without a seller', forgetProduct, undefined, 0, 0],
    [
      'a product for which nothing tells what to give stays open',
      () => delete Products.kit10!.restoreReward,
      undefined,
      0,
      0,
    ],
  ];
  test.each(unknown)('of %s', (_name, forget, context, coins, consumed) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const buyer = new Buyer();
    addEntry(Restorable.BY_TYPE, 'sale', new Restorable({ boughtReward }));
    loseAnswer(buyer, 'kit10', context);
    forget();
    buyer.app.showMap();
    buyer.waits(3000);
    expect([buyer.gain, buyer.consumptions]).toEqual([coins, [consumed]]);
    expect(vandrel.paymentsLogic.pendingPurchaseToRestore).toBeUndefined();
  });

  const syncs: [name: string, status: 'push' | 'pull', context: typeof SALE | undefined][] = [
    ['may bring its context', 'push', undefined],
    ['is about to replace the coins', 'pull', SALE],
  ];
  test.each(syncs)("waits while the server's copy %s, and no longer", (_name, status, context) => {
    const buyer = new Buyer();
    loseAnswer(buyer, 'gold500', context);
    pass(2000);
    connector.synchronizer.setStatus(status);
    buyer.app.showMap();
    pass(500);
    expect(buyer.gain).toBe(0);
    connector.synchronizer.setStatus('idle');
    pass(100);
    expect([buyer.gain, buyer.consumptions]).toEqual([500, [1]]);
  });

  test('that belongs to another location takes the player there first', () => {
    const buyer = new Buyer();
    const island = { id: 'island', locationType: 'hose', slotId: '1', retire: false } as const;
    vi.spyOn(Meta, 'GetAvailableLocations').mockReturnValue({ ...Meta.GetAvailableLocations(), island });
    addEntry(Restorable.BY_TYPE, 'sale', new Restorable({ boughtReward, location: 'island' }));
    loseAnswer(buyer, 'kit10', SALE);
    vandrel.meta.startLocation('island');
    buyer.app.showMap();
    pass(2500);
    expect([vandrel.meta.selectedLocationId, buyer.gain]).toEqual([0, 0]);
    expect(buyer.banners).toContain('PurchaseRestoredWindow.title');
    buyer.waits(10_000);
    expect([vandrel.meta.selectedLocationId, buyer.gain, buyer.consumptions]).toEqual(['island', 70, [1]]);
  });

  test('that was redeemed with a promotion code comes, and holds up no other', () => {
    const buyer = new Buyer();
    const [redeemed, paid] = ['gold500', 'gold1800'].map(
      (id) => connector.payments.getProduct(id)!.productId,
    );
    buyer.app.phone.plugins.purchases.controls.redeem.run({ productId: redeemed! });
    buyer.till.plant.run({ productId: paid! });
    buyer.waits(60_000);
    expect([buyer.gain, buyer.consumptions]).toEqual([2300, [1, 1]]);
  });

  test('that comes during a level waits for the map', () => {
    const buyer = new Buyer();
    vandrel.focusManager.display({ focus: 'play', action: (next) => vandrel.Level.WantsToPlay(next) });
    pass(3000);
    expect(vandrel.environment.isMainScene()).toBe(false);
    buyer.till.plant.run({ productId: connector.payments.getProduct('gold500')!.productId });
    pass(15_000);
    expect([buyer.gain, buyer.banners]).toEqual([0, ['PurchaseRestore.pending']]);
    buyer.app.showMap();
    pass(500);
    expect([buyer.gain, buyer.windows, buyer.consumptions]).toEqual([500, ['restored'], [1]]);
  });
});
