import { describeOffers, OFFERS } from '../../../local/describePlayer';
import { PseudoRandom } from '../../core/PseudoRandom';
import type { ChainSaleLogic, PromotionSaleLogic, SuppliesSaleLogic } from '../../features';
import { type App, collectErrors } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { Logic } from '../offers/OfferConfig';
import type { PackOfferLogic } from '../offers/starterPack';
import { Buyer, WAYS, type Way } from './Buyer';

const MINUTE = 60_000;
const STEPS = 12;
const PATHS = [
  '/quillery/purchasevalidator',
  '/quillery/rustorepayments',
  '/quillery/payments',
  '/quillery/yookassapayments',
];
interface Place {
  country: 'DE' | 'RU';
  ruStore: 'present' | 'absent';
}

/** Where each way to pay is the usual one. */
const PLACES: Record<Way, Place> = {
  'app store': { country: 'DE', ruStore: 'present' },
  RuStore: { country: 'RU', ruStore: 'present' },
  card: { country: 'RU', ruStore: 'absent' },
};

/** What the connector reports of servers and stores that answer nonsense. */
const OF_SERVERS = /parse json error|validate google|Error adding payments|no nativePurchase/;

interface Goods {
  coins: number;
  boosters: number;
}

interface Seller extends Goods {
  /** False when it does not sell now. */
  buy(buyer: Buyer): boolean;
  /** For a second purchase at the same time. */
  again?: Goods;
}

const find = <OwnLogic extends Logic>(type: number) =>
  vandrel.offerManager.findOffer<OwnLogic>({ type })?.logic;

function sellCoins(itemId: string, coins: number): Seller {
  const buy = (buyer: Buyer) => {
    buyer.buys(itemId, { type: 'shop' });
    return true;
  };
  return { coins, boosters: 0, buy };
}

function sellBasket(id: number, coins: number, boosters: number): Seller {
  const buy = () => {
    const logic = find<PromotionSaleLogic>(OFFERS.promotion);
    const isOnSale = logic !== undefined && !logic.isDisabled(id);
    if (isOnSale) logic.buyLot(logic.findLot(id)!);
    return isOnSale;
  };
  return { coins, boosters, buy };
}

function sellLot(lot: number, coins: number, boosters: number): Seller {
  const buy = () => {
    const logic = find<ChainSaleLogic>(OFFERS.chain);
    const isOnSale = logic?.getStage() === lot;
    if (isOnSale) logic.buyLot(lot);
    return isOnSale;
  };
  return { coins, boosters, buy };
}

const SELLERS: Record<string, Seller> = {
  gold500: sellCoins('gold500', 500),
  gold1800: sellCoins('gold1800', 1800),
  'the first basket': sellBasket(0, 960, 7),
  'the second basket': sellBasket(1, 1750, 10),
  'the chain': sellLot(2, 110, 6),
  supplies: {
    coins: 0,
    boosters: 2,
    again: { coins: 1190, boosters: 26 },
    buy() {
      const logic = find<SuppliesSaleLogic>(OFFERS.supplies);
      const isOnSale = logic?.canBuy() ?? false;
      if (isOnSale) logic!.buyProduct();
      return isOnSale;
    },
  },
  'the first pack': {
    coins: 250,
    boosters: 1,
    buy() {
      const logic = find<PackOfferLogic>(OFFERS.pack);
      const isOnSale = logic?.getStage() === 0;
      if (isOnSale) logic.buy();
      return isOnSale;
    },
  },
};

const countBoosters = () => vandrel.boosters.getAmount(3) + vandrel.boosters.getAmount(24);

/** The same rules for both app stores: a change of country leads from one to the other. */
const listTills = ({ phone }: App) => [phone.plugins.purchases, phone.plugins.ruStorePurchases];

interface Payment {
  id: string;
  isPaid: boolean;
  consumed: number;
}

function listPayments(app: App): Payment[] {
  const orders = listTills(app).flatMap((till) => till.listOrders());
  return [
    ...orders.map(({ orderId, consumed }) => ({ id: orderId, isPaid: true, consumed })),
    ...app.servers.services.yooKassa.listPayments().map(({ paymentId, status, consumed }) => ({
      id: paymentId,
      isPaid: status === 'succeeded',
      consumed,
    })),
  ];
}

/**
 * Purchases that overlap, in all ways to pay, with answers that are late, lost or garbled, changes of country, and an app
 * that is killed at any moment. Returns what the player has not got of what they paid for, or has got twice.
 */
export function buyAtRandom(seed: number): string[] {
  const random = new PseudoRandom('purchases');
  random.seed(String(seed));
  const choose = <T>(list: readonly T[]): T => list[random.random(0, list.length - 1)]!;
  const way = choose(WAYS);
  // Few, so that they get into each other's way.
  const rivals = [1, 2, 3].map(() => choose(Object.entries(SELLERS)));
  const sales = {
    [OFFERS.chain]: { stage: 2 },
    [OFFERS.supplies]: {},
    [OFFERS.promotion]: {},
    [OFFERS.pack]: {},
  };
  let place: Place = PLACES[way];
  const prepare = ({ servers }: App) => {
    servers.services.country.controls.code.set(place.country);
    servers.services.configuration.controls.rustore.set(place.ruStore);
  };
  const stored = { quillery_offers_data: describeOffers(sales) };
  const buyer = new Buyer(way, { level: 50, stored, prepare });
  const { app, card } = buyer;
  const { faults } = app.servers;
  const boosters = countBoosters();
  const log: string[] = [way];
  /** Each payment belongs to the purchase that was begun last. */
  const sellerOf = new Map<string, string>();
  let last = '';

  const comeBack = () => {
    app.restart();
    buyer.waits(2000);
    app.showMap();
  };
  const settle = () => {
    for (const till of listTills(app)) till.controls.settle.run({});
  };
  const actions = {
    buy() {
      const outcome = choose(['pay', 'pay', 'pay', 'cancel', 'pending', 'fail'] as const);
      const answer = choose([
        'at once',
        'at once',
        'after 4 minutes',
        'twice',
        'unreadable',
        'never',
      ] as const);
      for (const { controls } of listTills(app)) {
        controls.outcome.set(outcome);
        controls.answer.set(answer);
      }
      card.outcome.set(choose(['pay', 'pay', 'cancel', 'fail', 'ask', 'ask']));
      const [name, seller] = choose(rivals);
      const isBusy = vandrel.paymentsLogic.purchasePlayer?.isRunning();
      const former = last;
      if (!isBusy) last = name;
      if (!seller.buy(buyer)) last = former;
      const told =
        connector.payments.getName() === 'yookassa' ? card.outcome.get() : `${outcome}, told ${answer}`;
      log.push(`${isBusy ? 'tries to buy' : 'buys'} ${name}: ${told}`);
      buyer.waits(1000);
    },
    wait() {
      const ms = choose([2000, 15_000, MINUTE, 5 * MINUTE]);
      log.push(`waits ${ms / 1000} s`);
      buyer.waits(ms);
    },
    giveUp() {
      log.push('gives up');
      connector.payments.stopCurrentPurchase();
    },
    kill() {
      comeBack();
      log.push(`is killed, and meets ${connector.payments.getName()}`);
    },
    settle() {
      log.push('pays at last');
      card.settle.run({ outcome: 'pay' });
      settle();
    },
    travel() {
      const to = choose(WAYS);
      log.push(`travels to where one pays by ${to}`);
      place = PLACES[to];
    },
    trouble() {
      const path = choose(PATHS);
      const kind = choose(['cut', 'stall', 'lie'] as const);
      log.push(`${kind} ${path}`);
      faults.add({ kind, path, times: choose([1, 3, 20]), ms: 8000, body: '<html>Sign in</html>' });
    },
  };
  const usual = ['buy', 'buy', 'buy', 'buy', 'buy', 'wait', 'wait', 'kill', 'kill'] as const;
  const rare = ['giveUp', 'settle', 'travel', 'trouble'] as const;

  const noteSellers = () => {
    for (const { id } of listPayments(app)) if (!sellerOf.has(id)) sellerOf.set(id, last);
  };
  const errors = collectErrors(() => {
    for (let step = 0; step < STEPS; step++) {
      actions[choose([...usual, ...rare])]();
      noteSellers();
    }
    faults.clear();
    for (const { controls } of listTills(app)) controls.answer.set('at once');
    settle();
    comeBack();
    for (let turn = 0; turn < 12; turn++) {
      buyer.waits(5 * MINUTE);
      app.showMap();
    }
    noteSellers();
  });

  const paid = listPayments(app).filter(({ isPaid }) => isPaid);
  const expected = { coins: 0, boosters: 0 };
  const sold = new Set<string>();
  for (const { id } of paid) {
    const name = sellerOf.get(id)!;
    const { again, ...first } = SELLERS[name]!;
    const goods = (sold.has(name) && again) || first;
    sold.add(name);
    expected.coins += goods.coins;
    expected.boosters += goods.boosters;
  }
  const got = { coins: buyer.gain, boosters: countBoosters() - boosters };
  const found = errors.filter((text) => !OF_SERVERS.test(text));
  if (JSON.stringify(got) !== JSON.stringify(expected))
    found.push(`got ${JSON.stringify(got)} for ${JSON.stringify(expected)}`);
  if (paid.some(({ consumed }) => !consumed)) found.push('not consumed');
  return found.length ? [`seed ${seed}: ${found.join('; ')}\n  ${log.join('\n  ')}`] : [];
}
