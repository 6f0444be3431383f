import { describe, expect, test } from 'vitest';
import { builtInProducts } from '../../../connector/payments/tables/products';
import { BANKS, describeBank } from '../../../local/describePlayer';
import { parseInterval } from '../../core/intervals';
import {
  type ChainSaleLogic,
  findRunningBank,
  OldPiggyBankWindow,
  type PromotionSaleLogic,
  type SuppliesSaleLogic,
} from '../../features';
import { meetBank } from '../../features/piggybank/testing/banks';
import { joinCopies } from '../../player/sync/joinCopies';
import { readTables } from '../../player/sync/localCopy';
import { pass, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { NoAdsOfferLogic } from '../noads';
import { type Buyer, withServerTrouble } from '../testing/Buyer';
import { Offers } from './Offers';
import type { PackOfferLogic } from './starterPack';
import { findLogic, meetOffer, readRecord } from './testing/OfferBuyer';

const { NOADS, PACK, CHAIN_SALE, SUPPLIES_SALE, PROMOTION_SALE } = Offers.TYPES;

interface Seller {
  /** Type of an offer, or with `holds` of a piggy bank's mission. */
  type: number;
  holds?: number;
  stage?: number;
  buy(): void;
  /** What the purchase brings; boosters of all kinds together. */
  coins: number;
  boosters: number;
}

const buyPack = () => findLogic<PackOfferLogic>(PACK).buy();
function buyBasket(id: number): void {
  const logic = findLogic<PromotionSaleLogic>(PROMOTION_SALE);
  logic.buyLot(logic.findLot(id)!);
}

const buyBank = (type: number) => () => findRunningBank(type)!.buy(() => {});

const SELLERS: Record<string, Seller> = {
  'no ads': { type: NOADS, buy: () => findLogic<NoAdsOfferLogic>(NOADS).buy(), coins: 250, boosters: 0 },
  'the first pack': { type: PACK, buy: buyPack, coins: 250, boosters: 1 },
  'the second pack': { type: PACK, stage: 1, buy: buyPack, coins: 875, boosters: 2 },
  'the third pack': { type: PACK, stage: 2, buy: buyPack, coins: 6250, boosters: 17 },
  'the chain': {
    type: CHAIN_SALE,
    stage: 2,
    buy: () => findLogic<ChainSaleLogic>(CHAIN_SALE).buyLot(2),
    coins: 110,
    boosters: 6,
  },
  supplies: {
    type: SUPPLIES_SALE,
    buy: () => findLogic<SuppliesSaleLogic>(SUPPLIES_SALE).buyProduct(),
    coins: 0,
    boosters: 2,
  },
  'the promotion': { type: PROMOTION_SALE, buy: () => buyBasket(0), coins: 960, boosters: 7 },
  'the old bank': { type: BANKS.old, holds: 200, buy: buyBank(BANKS.old), coins: 200, boosters: 0 },
  'the new bank': { type: BANKS.new, holds: 465, buy: buyBank(BANKS.new), coins: 465, boosters: 0 },
};

const countBoosters = () => vandrel.boosters.getAmount(3) + vandrel.boosters.getAmount(24);

/** A bank that was bought out is empty or gone: that counts as its stage 1. */
function readStage({ type, holds }: Seller) {
  if (holds) return findRunningBank(type)?.amount ? 0 : 1;
  return type === NOADS ? vandrel.noAds!.getState() : readRecord(type)?.st;
}

/** Windows open here but are not built, so what is bought shows in a reward window. */
function meet(seller: Seller) {
  const { type, stage, holds } = seller;
  const buyer = holds ? meetBank(type, holds) : meetOffer(type, { stage }, { hasAds: type === NOADS });
  const before = countBoosters();
  const look = () => ({
    coins: buyer.gain,
    boosters: countBoosters() - before,
    // What is bought for good is never used up, and may be acknowledged again.
    consumptions: type === NOADS ? buyer.consumptions.map(Math.sign) : buyer.consumptions,
    stage: readStage(seller),
  });
  return { buyer, look };
}

function comeBack(buyer: Buyer): void {
  buyer.app.servers.faults.clear();
  buyer.comesBack();
  buyer.waits(6000);
}

function leaveUnvalidated(buyer: Buyer, buy: () => void): void {
  buyer.app.servers.faults.add({ kind: 'cut', path: '/quillery/purchasevalidator' });
  buy();
  pass(200);
  buyer.app.restart();
  pass(2000);
}

describe.each(Object.entries(SELLERS))('%s', (_name, seller) => {
  const { type, coins, boosters, stage = 0, buy } = seller;
  const delivered = { coins, boosters, consumptions: [1], stage: stage + 1 };

  test('is delivered once, after whichever write of the purchase the app is killed', () => {
    for (let writes = 0, isDead = true; isDead; writes++) {
      const { buyer, look } = meet(seller);
      buyer.app.dieAfterWrites(writes);
      buy();
      withServerTrouble(() => pass(200));
      isDead = buyer.app.isDead;
      comeBack(buyer);
      if (isDead && !buyer.consumptions.length) expect(look()).toMatchObject({ coins: 0, boosters: 0 });
      else expect(look(), `killed after ${writes} writes`).toEqual(delivered);
    }
  });

  test('is delivered once, after whichever write of its restore the app is killed', () => {
    for (let writes = 0, isDead = true; isDead; writes++) {
      const { buyer, look } = meet(seller);
      leaveUnvalidated(buyer, buy);
      expect(vandrel.paymentsLogic.pendingPurchaseToRestore).toBeDefined();
      buyer.app.dieAfterWrites(writes);
      withServerTrouble(() => {
        buyer.app.showMap();
        pass(100);
        buyer.app.closeWindow();
        pass(100);
      });
      isDead = buyer.app.isDead;
      comeBack(buyer);
      expect(look(), `killed after ${writes} writes`).toEqual(delivered);
    }
  });

  test('goes over to another copy of the progress with all that it has given', () => {
    meet(seller);
    buy();
    pass(2000);
    const copy = joinCopies({ users: { gold: 0 }, boosters: {}, offers: {} }, readTables()) as {
      users: { gold: number };
      boosters: Record<string, number>;
      offers: Record<string, object>;
    };
    const given = Object.values(copy.boosters).reduce((sum, amount) => sum + amount, 0);
    expect([copy.users.gold, given]).toEqual([coins, boosters]);
    if (type === SUPPLIES_SALE) expect(copy.offers[type]).toEqual(vandrel.offerManager.getInfo()[type]);
  });

  test("is delivered and counted when the server's copy arrives during the payment", () => {
    const { buyer, look } = meet(seller);
    const { offerManager, missionManager } = vandrel;
    const [offers, missions] = [offerManager.getInfo(), structuredClone(missionManager.getInfo())];
    buy();
    offerManager.updateInfo(offers);
    missionManager.updateInfo(missions, true);
    pass(2000);
    comeBack(buyer);
    expect(look()).toEqual(delivered);
  });
});

test("a lot that the server's copy has sold meanwhile is still given, and the next one stays", () => {
  const { buyer, look } = meet(SELLERS['the chain']!);
  SELLERS['the chain']!.buy();
  vandrel.offerManager.updateInfo({
    ...vandrel.offerManager.getInfo(),
    [CHAIN_SALE]: { started: Date.now(), stage: 3 },
  });
  buyer.waits(3000);
  expect(look()).toEqual({ coins: 110, boosters: 6, consumptions: [1], stage: 3 });
});

test.each([
  ['the chain', 110, 6],
  ['the promotion', 960, 7],
  // The whole week.
  ['supplies', 1190, 26],
])('a payment for %s that arrives after the lot was sold again is given too', (name, coins, boosters) => {
  const seller = SELLERS[name]!;
  const { buyer, look } = meet(seller);
  leaveUnvalidated(buyer, seller.buy);
  const stage = (seller.stage ?? 0) + 1;
  vandrel.offerManager.updateInfo({
    ...vandrel.offerManager.getInfo(),
    [seller.type]: { started: Date.now(), stage, lastRewardTime: Date.now() },
  });
  buyer.app.showMap();
  buyer.waits(6000);
  expect(look()).toEqual({ coins, boosters, consumptions: [1], stage });
});

test('a pending payment buys what it was for, though another seller has asked for its product meanwhile', () => {
  const { buyer, look } = meet(SELLERS.supplies!);
  buyer.till.outcome.set('pending');
  SELLERS.supplies!.buy();
  buyer.waits(3000);
  comeBack(buyer);
  buyer.buys('kit10', { type: 'promotion_sale', offer: PROMOTION_SALE, lot: 0 });
  buyer.waits(3000);
  buyer.till.settle.run({});
  buyer.waits(40_000);
  expect(look()).toEqual({ coins: 0, boosters: 2, consumptions: [1], stage: 1 });
});

test('the second basket of an earlier sale is restored without selling the first of this one', () => {
  const { buyer, look } = meet({ ...SELLERS['the promotion']!, stage: 1 });
  leaveUnvalidated(buyer, () => buyBasket(1));
  vandrel.offerManager.updateInfo({
    ...vandrel.offerManager.getInfo(),
    [PROMOTION_SALE]: { started: Date.now() },
  });
  buyer.app.showMap();
  buyer.waits(6000);
  expect(look()).toEqual({ coins: 1750, boosters: 10, consumptions: [1], stage: undefined });
});

test.each([
  ['the old bank', 'a new one has begun', 115, 200],
  ['the new bank', 'it has begun again', 0, 465],
  ['the new bank', 'it has grown', 480, 480],
  ['the old bank', 'it is gone', undefined, 200],
])('%s is restored with no less than was paid for when %s', (name, _change, amount, coins) => {
  const seller = SELLERS[name]!;
  const { buyer, look } = meet(seller);
  leaveUnvalidated(buyer, seller.buy);
  vandrel.missionManager.updateInfo(amount === undefined ? [] : describeBank(seller.type, amount), true);
  buyer.app.showMap();
  buyer.waits(6000);
  expect(look()).toEqual({ coins, boosters: 0, consumptions: [1], stage: 1 });
});

test('an old bank that was paid for at its very end is restored, and not offered again', () => {
  const seller = SELLERS['the old bank']!;
  const { buyer, look } = meet(seller);
  leaveUnvalidated(buyer, seller.buy);
  skip(parseInterval('2 days'));
  comeBack(buyer);
  expect(buyer.app.windows.some((window) => window instanceof OldPiggyBankWindow)).toBe(false);
  expect(look()).toEqual({ coins: 200, boosters: 0, consumptions: [1], stage: 1 });
});

test('an old bank is restored as a full one when the note of its content has expired', () => {
  const seller = SELLERS['the old bank']!;
  const { buyer, look } = meet(seller);
  leaveUnvalidated(buyer, seller.buy);
  skip(parseInterval('31 days'));
  comeBack(buyer);
  // The weekly wish to sign in has come before the map.
  buyer.app.showMap();
  buyer.waits(6000);
  expect(look()).toMatchObject({ coins: 270, consumptions: [1] });
});

test('lots are sold only in their order, and a free one only once', () => {
  const buyer = meetOffer(CHAIN_SALE);
  const chain = findLogic<ChainSaleLogic>(CHAIN_SALE);
  for (const lot of [3, 2, 0, 0]) chain.buyLot(lot);
  buyer.waits(2000);
  expect([buyer.gain, buyer.consumptions, chain.currentLots()]).toEqual([110, [], [1, 2, 3]]);

  const other = meetOffer(PROMOTION_SALE);
  buyBasket(1);
  other.waits(2000);
  expect(other.consumptions).toEqual([]);
});

const shownPrices: [name: string, itemId: string, look: () => { price: string; buy: () => void }][] = [
  [
    'the chain',
    'kit3',
    () => {
      const logic = findLogic<ChainSaleLogic>(CHAIN_SALE);
      const shown = logic.getProduct(2)!;
      return { price: shown.getCurrentPrice(), buy: () => logic.buyLot(2, shown) };
    },
  ],
  [
    'the promotion',
    'kit10',
    () => {
      const logic = findLogic<PromotionSaleLogic>(PROMOTION_SALE);
      const lot = logic.findLot(0)!;
      const shown = logic.getProduct(lot)!;
      return { price: shown.getCurrentPrice(), buy: () => logic.buyLot(lot, shown) };
    },
  ],
  [
    'supplies',
    'kit10',
    () => {
      const logic = findLogic<SuppliesSaleLogic>(SUPPLIES_SALE);
      const shown = logic.getProduct();
      return { price: shown.getCurrentPrice(), buy: () => logic.buyProduct(shown) };
    },
  ],
];
test.each(shownPrices)(
  '%s takes no coins for a price that was shown in money, until it shows them',
  (name, itemId, look) => {
    const { type, stage } = SELLERS[name]!;
    meetOffer(type, { stage }, { coins: 12_000 });
    const inMoney = look();
    // The store connects late, and the remote list lacks the product.
    const { [itemId]: _, ...others } = builtInProducts;
    connector._paymentsManager.getPlugin()!.createProducts(others);
    inMoney.buy();
    expect([inMoney.price, vandrel.user.gold]).toEqual([expect.stringMatching(/^\$\d/), 12_000]);
    const inCoins = look();
    inCoins.buy();
    expect(vandrel.user.gold).toBeLessThan(12_000);
  },
);
