/*
 * Plays the supplies sale through a started game with a fake clock: the week from purchase to
 * pause, two cases of a wrong clock, and the struck-through price.
 */
import { expect, test, vi } from 'vitest';
import { parseInterval } from '../../core/intervals';
import { Offers } from '../../shop/offers/Offers';
import { findLogic, meetOffer } from '../../shop/offers/testing/OfferBuyer';
import { PRODUCT_TYPES } from '../../shop/products/ProductRow';
import { pass, START_TIME, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { calcOldPrice } from './calcOldPrice';
import type { SuppliesSaleLogic } from './SuppliesSaleLogic';
import { SuppliesWindow } from './SuppliesWindow';

const type = Offers.TYPES.SUPPLIES_SALE;
/**
 * Looked up anew at each call, because a restart leaves an earlier logic behind.
 */
const supplies = () => findLogic<SuppliesSaleLogic>(type);

test('a week of parcels: one a day, none for days away, and a pause after the last', () => {
  const buyer = meetOffer(type, {}, { level: 41 });
  const returnAfter = (interval: string) => {
    pass(2000);
    // Moves the clock without firing timers, as if the app had been closed for that time.
    vi.setSystemTime(Date.now() + parseInterval(interval));
    buyer.app.restart();
    // The weekly wish to sign in holds the screen until it is closed.
    buyer.waits(2000);
    buyer.app.showMap();
    buyer.waits(10_000);
  };
  supplies().buyProduct();
  buyer.waits(2000);
  returnAfter('23 hours');
  expect(supplies().takeReady()).toBeUndefined();
  // The tolerance is 0.05 hours, three minutes, which covers the seconds spent waiting.
  expect(supplies().getTimeLeft() / parseInterval('1 hour')).toBeCloseTo(1, 1);

  // The first 2 hours add to the 23 before, so a day has passed. Three days away still bring one
  // parcel, as the second `takeReady` shows.
  const gains = ['2 hours', '3 days', '25 hours', '25 hours', '25 hours', '25 hours'].map((absence) => {
    returnAfter(absence);
    expect(supplies().hasIconAttention()).toBe(true);
    expect(buyer.app.windows.some((window) => window instanceof SuppliesWindow)).toBe(true);
    const before = buyer.gain;
    supplies().takeReady();
    expect(supplies().takeReady()).toBeUndefined();
    return buyer.gain - before;
  });
  // Parcels two to seven; the first came with the purchase. Zeros are parcels with nothing that
  // `gain` counts.
  expect(gains).toEqual([50, 180, 0, 0, 0, 960]);
  expect([supplies().getStage(), supplies().canBuy(), buyer.consumptions]).toEqual([7, false, [1]]);

  // The visit after 25 hours completes the offer. The next, 29 days on, is still within the 30
  // days of cooldown; two more days end it.
  for (const absence of ['25 hours', '29 days']) {
    returnAfter(absence);
    expect(vandrel.offerManager.findOffer({ type })).toBeUndefined();
  }
  returnAfter('2 days');
  expect(supplies().canBuy()).toBe(true);
});

test('a parcel that was taken on a clock ahead of time does not hold back the next one', () => {
  const lastRewardTime = START_TIME + parseInterval('365 days');
  const buyer = meetOffer(type, { started: START_TIME, stage: 3, lastRewardTime }, { level: 41 });
  expect(supplies().hasIconAttention()).toBe(false);
  vi.setSystemTime(Date.now() + parseInterval('25 hours'));
  buyer.comesBack();
  expect(supplies().hasIconAttention()).toBe(true);
});

test('nor does one of before the clock was set back under the running app', () => {
  const buyer = meetOffer(type, {}, { level: 41 });
  supplies().buyProduct();
  buyer.waits(2000);
  // The purchase now lies a year in the future.
  skip(-parseInterval('365 days'));
  buyer.app.showMap();
  buyer.waits(2000);
  skip(parseInterval('25 hours'));
  expect(supplies().hasIconAttention()).toBe(true);
});

test.each([
  ['4.99 $', '17.99 $'],
  ['$9.99', '$35.99'],
  ['10,99 €', '39,99 €'],
  ['1\u00a0499 руб.', '5\u00a0396 руб.'],
  ['¥1,500', '¥5,400'],
  ['R$ 1.099,90', 'R$ 3.959,99'],
  ['free', 'free'],
])('the old price of %s is %s', (textPrice, old) => {
  expect(calcOldPrice({ textPrice })).toBe(old);
});

test('the old price in coins', () => {
  expect(calcOldPrice({ type: PRODUCT_TYPES.HARD, price: 2500 })).toBe('9000');
});
