import { describe, expect, test } from 'vitest';
import type { ChainSaleLogic, PromotionSaleLogic, SuppliesSaleLogic } from '../../features';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { NoAdsOfferLogic } from '../noads';
import { type Buyer, withServerTrouble } from '../testing/Buyer';
import { Offers } from './Offers';
import type { PackOfferLogic } from './starterPack';
import { findLogic, meetOffer, readRecord } from './testing/OfferBuyer';

const { NOADS, PACK, CHAIN_SALE, SUPPLIES_SALE, PROMOTION_SALE } = Offers.TYPES;

interface Seller {
  type: number;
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

const SELLERS: Record<string, Seller> = {
  'no ads': { type: NOADS, buy: () => findLogic<NoAdsOfferLogic>(NOADS).buy(), coins: 250, boosters: 0 },
  'the first pack': { type: PACK, buy: buyPack, coins: 250, boosters: 1 },
  'the second pack': { type: PACK, stage: 1, buy: buyPack, coins: 875, boosters: 2 },
  'the third pack': { type: PACK, stage: 2, buy: buyPack, coins: 6250, boosters: 16 },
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
};

const countBoosters = () => vandrel.boosters.getAmount(3) + vandrel.boosters.getAmount(24);

/** Windows open here but are not built, so what is bought shows in a reward window. */
function meet({ type, stage }: Seller) {
  const buyer = meetOffer(type, { stage }, { hasAds: type === NOADS });
  const before = countBoosters();
  const look = () => ({
    coins: buyer.gain,
    boosters: countBoosters() - before,
    // What is bought for good is never used up, and may be acknowledged again.
    consumptions: type === NOADS ? buyer.consumptions.map(Math.sign) : buyer.consumptions,
    stage: type === NOADS ? vandrel.noAds!.getState() : readRecord(type)?.st,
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
  const { coins, boosters, stage = 0, buy } = seller;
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

  test("is delivered and counted when the server's copy arrives during the payment", () => {
    const { buyer, look } = meet(seller);
    const copy = vandrel.offerManager.getInfo();
    buy();
    vandrel.offerManager.updateInfo(copy);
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
