import { expect, onTestFinished, test, vi } from 'vitest';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { compactTime, parseInterval } from '../../core/intervals';
import type { ChainSaleLogic, SuppliesSaleLogic } from '../../features';
import { START_TIME } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { NoAdsOfferLogic } from '../noads';
import { Buyer } from '../testing/Buyer';
import { Offers } from './Offers';
import type { PackOfferLogic } from './starterPack';
import { findLogic, meetOffer, readRecord } from './testing/OfferBuyer';

const { NOADS, PACK, CHAIN_SALE, SUPPLIES_SALE, PROMOTION_SALE } = Offers.TYPES;

const isLive = (type: number) =>
  Boolean(vandrel.offerManager.findOffer({ type }) && vandrel.sideBar.findOfferIcon(type));
const ago = (interval: string) => START_TIME - parseInterval(interval);

function skip(interval: string): void {
  vi.setSystemTime(Date.now() + parseInterval(interval));
  vandrel.offerManager.refreshAll();
}

test.each<[name: string, type: number, level: number, record: object, isLive: boolean]>([
  ['the first pack a level too early', PACK, 19, {}, false],
  ['the first pack at its level', PACK, 20, {}, true],
  ['the second pack a level too early', PACK, 34, { st: 1 }, false],
  ['a fourth pack', PACK, 99, { st: 3 }, false],
  ['a pack in its cooldown', PACK, 50, { stage: 1, finished: ago('23 hours') }, false],
  ['a pack after it, in minutes', PACK, 50, { st: 1, f: compactTime(ago('25 hours')) }, true],
  ['the promotion at its level', PROMOTION_SALE, 37, {}, true],
  ['the chain a level too early', CHAIN_SALE, 40, {}, false],
  ['a chain that ran out while the app was closed', CHAIN_SALE, 41, { started: ago('4 days') }, false],
  [
    'a chain that has just ended, by a time rounded up',
    CHAIN_SALE,
    50,
    { f: compactTime(START_TIME) + 1 },
    false,
  ],
  ['supplies that nobody has bought for a year', SUPPLIES_SALE, 41, { started: ago('365 days') }, true],
])('%s', (_name, type, level, record, expected) => {
  meetOffer(type, record, { level });
  expect(isLive(type)).toBe(expected);
});

test('a sale waits for its window to close, rests from the end of its three days, and begins anew', () => {
  meetOffer(CHAIN_SALE, { stage: 1 });
  const logic = findLogic<ChainSaleLogic>(CHAIN_SALE);
  logic.needWait = () => true;
  skip('4 days');
  expect(isLive(CHAIN_SALE)).toBe(true);
  logic.needWait = undefined;
  skip('12 days');
  expect(isLive(CHAIN_SALE)).toBe(false);
  skip('25 hours');
  expect(findLogic<ChainSaleLogic>(CHAIN_SALE).currentLots()).toEqual([0, 1, 2]);
});

test('a clock that is set back while an offer runs makes it no longer', () => {
  meetOffer(CHAIN_SALE, {});
  skip('-365 days');
  const days = () => vandrel.sideBar.findOfferIcon(CHAIN_SALE)!.leftTime! / parseInterval('1 day');
  expect([findLogic(CHAIN_SALE).getTimeLeft() / parseInterval('1 day'), days()]).toEqual([3, 3]);
  skip('73 hours');
  expect(isLive(CHAIN_SALE)).toBe(false);
});

test.each([
  ['locked, it needs no cooldown', 20, false],
  ['open, it waits for a day', 35, true],
])('when the next pack is %s', (_name, level, hasFinish) => {
  const buyer = meetOffer(PACK, {}, { level });
  findLogic<PackOfferLogic>(PACK).buy();
  buyer.waits(2000);
  expect([isLive(PACK), readRecord(PACK)?.st, 'f' in readRecord(PACK)!]).toEqual([false, 1, hasFinish]);
  expect(buyer.listEvents('offer_buy')).toMatchObject([{ itemId: 'Pack', productId: 'starterPack0' }]);
});

test.each([
  ['its own picture', ['pack', 'pack1'], 'pack1'],
  ['one picture for all packs', ['pack'], 'pack'],
])('the second pack is sold in a shop that has %s', (_name, drawn, expected) => {
  const buyer = meetOffer(PACK, { st: 1 });
  buyer.app.showMap();
  const frames = Object.fromEntries(drawn.map((key) => [key, key]));
  bundles.tile_shop = new Bundle('tile_shop', { frames, meta: {} } as never);
  const icons = vandrel.offerManager.getShopProducts().map(({ offerData }) => offerData?.shopIcon);
  expect(icons).toEqual([expected]);
});

test('a fresh offer opens first, a resumed one ten minutes after it, and each once', () => {
  const stored = { quillery_offers_data: { [PROMOTION_SALE]: { started: ago('1 hour') } } };
  const buyer = new Buyer('app store', { level: 37, stored });
  const { offerManager } = vandrel;
  buyer.waits(5000);
  expect(buyer.listEvents('offer_open')).toMatchObject([{ itemId: 'Pack' }]);
  expect(offerManager.findOfferWithPendingWindow()).toBeUndefined();
  skip('10 minutes');
  expect(offerManager.findOfferWithPendingWindow()?.type).toBe(PROMOTION_SALE);
  offerManager.showPendingOffer();
  skip('10 minutes');
  expect(offerManager.findOfferWithPendingWindow()).toBeUndefined();
});

test('records of unknown types stay, a spent cooldown is forgotten, and an old pack record is carried over', () => {
  const records = { 77: { f: 5, d: { cards: [1] } }, [CHAIN_SALE]: { finished: ago('15 days') } };
  new Buyer('app store', { stored: { quillery_offers_data: records, quillery_pack: { used: 2 } } });
  expect([77, CHAIN_SALE, PACK].map(readRecord)).toEqual([records[77], undefined, { st: 2 }]);
});

test('no ads shows its price, nudges every half hour, and goes with its purchase', () => {
  const buyer = new Buyer('app store', { level: 25, hasAds: true, stored: { quillery_noads_nudge_time: 0 } });
  const logic = findLogic<NoAdsOfferLogic>(NOADS);
  expect([logic.getIconTitle(), logic.needToNudge()]).toEqual([expect.stringMatching(/\d/), true]);
  logic.updateNudgeTime();
  skip('29 minutes');
  expect(logic.needToNudge()).toBe(false);
  skip('1 minute');
  expect(logic.needToNudge()).toBe(true);
  logic.getProduct().buy();
  buyer.waits(2000);
  expect(isLive(NOADS)).toBe(false);
});

test('a season with keys of its own becomes an offer, whose name and feature they cannot change', () => {
  meetOffer(PACK);
  const seasons = { NOVEMBER_FRIDAY_OFFER: 901, DECEMBER_OFFER: 902 };
  Object.assign(Offers.TYPES, seasons);
  onTestFinished(() => {
    for (const [name, type] of Object.entries(seasons)) {
      Reflect.deleteProperty(Offers.TYPES, name);
      delete Offers[type];
    }
  });
  Offers.defineSeasonal(['kit2'], (feature) =>
    feature === 'december_offer' ? undefined : { name: 'Mine', once: true },
  );
  expect(Offers.list().filter(({ feature }) => feature)).toMatchObject([
    {
      type: 901,
      name: 'NovemberFridayOffer',
      feature: 'november_friday_offer',
      bundle: 'offer_november_friday',
      once: true,
    },
  ]);
});

test('a location has a copy of a sale for itself, which opens when its basket is due', () => {
  const copy = 26;
  meetOffer(NOADS);
  const { config, offerManager } = vandrel;
  config.locations = [
    { id: 'side', offers: [{ id: copy, base: SUPPLIES_SALE, anyLocation: true, name: 'Copy' }] },
  ];
  onTestFinished(() => {
    config.locations = undefined;
    delete Offers[copy];
  });
  Offers.initialize();
  offerManager.refreshAll();
  expect(isLive(copy)).toBe(true);
  vi.spyOn(findLogic<SuppliesSaleLogic>(copy), 'isReady').mockReturnValue(true);
  const show = vi.spyOn(offerManager, 'showOfferWindow').mockReturnValue();
  vandrel.Placements.ENTRIES.suppliesSaleReward!.action();
  expect(show).toHaveBeenCalledWith(offerManager.findOffer({ type: copy }));
});

test('in a location of a game that merges, the icon of an offer lies on the second bar', () => {
  meetOffer(NOADS);
  const { meta, offerManager, sideBar } = vandrel;
  const extraBar = new vandrel.SideBar();
  vandrel.extraBar = extraBar;
  onTestFinished(() => void delete vandrel.extraBar);
  const listBars = () => [sideBar, extraBar].map((bar) => Boolean(bar.findOfferIcon(NOADS)));
  const renew = (locationType: string) => {
    offerManager.removeOffer(NOADS);
    Object.assign(meta.getLocationMeta(meta.getMainLocationId()), { locationType });
    offerManager.refreshAll();
    return listBars();
  };
  expect(['hose', 'merge'].map(renew)).toEqual([
    [true, false],
    [false, true],
  ]);
  offerManager.removeOffer(NOADS);
  expect(listBars()).toEqual([false, false]);
});
