import { expect, test, vi } from 'vitest';
import type { SubscriptionStatus } from '#connector';
import { type GameStart, pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import { Buyer } from '../testing/Buyer';
import { ShopWindow } from '../window';
import { Subscription } from './Subscription';
import { SubscriptionWindow } from './SubscriptionWindow';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const DAILY_COINS = 300;

function subscribe(buyer = new Buyer('app store', { level: 50 })): Buyer {
  vandrel.subscription.buy(Product.CreateById('subsMonth')!, () => buyer.answers.push(true));
  buyer.waits(5000);
  return buyer;
}

/** The answers are given by hand, in any order. */
function holdAnswers(): ((status: SubscriptionStatus) => void)[] {
  const held: ((status: SubscriptionStatus) => void)[] = [];
  vi.spyOn(connector.payments, 'getSubscriptionStatus').mockImplementation(
    (_data, answer) => void held.push(answer),
  );
  return held;
}

test('bought, paid out once a day, renewed and run out', () => {
  const buyer = subscribe();
  const { subscription } = vandrel;
  expect([buyer.answers, buyer.gain, vandrel.vipAdsAdapter.isVIP()]).toEqual([[true], DAILY_COINS, true]);
  skip(23 * HOUR);
  subscription.receiveReward();
  expect(buyer.gain).toBe(DAILY_COINS);

  skip(40 * DAY);
  buyer.waits(2000);
  subscription.receiveReward();
  subscription.receiveReward();
  expect([subscription.isActive(), buyer.gain]).toEqual([true, 2 * DAILY_COINS]);

  buyer.app.servers.controls.use('subscriptions.cancel', '');
  for (const wait of [40 * DAY, HOUR]) {
    skip(wait);
    buyer.waits(2000);
  }
  expect([subscription.getLeftTime(), vandrel.vipAdsAdapter.isVIP()]).toEqual([undefined, false]);
  expect(buyer.listEvents('subscription_cancelled')).toHaveLength(1);
});

test('a kill while the reward is shown neither loses it nor gives it again', () => {
  const buyer = subscribe();
  skip(DAY);
  buyer.waits(2000);
  vandrel.subscription.receiveReward();
  buyer.comesBack();
  vandrel.subscription.receiveReward();
  expect(buyer.gain).toBe(2 * DAILY_COINS);
});

test('a reward that was taken on a clock ahead of time does not hold back the next one', () => {
  const buyer = subscribe();
  const now = Date.now();
  skip(365 * DAY);
  vandrel.subscription.receiveReward();
  vi.setSystemTime(now);
  buyer.comesBack();
  expect(vandrel.subscription.isRewardReady()).toBe(false);
  skip(DAY);
  expect(vandrel.subscription.isRewardReady()).toBe(true);
});

test('comes back with the account after the app was wiped, without a second reward for the day', () => {
  const prepare: GameStart['prepare'] = ({ phone }) => phone.plugins.androidSocial.signIn.signInAs('');
  const buyer = subscribe(new Buyer('app store', { level: 50, prepare }));
  buyer.waits(60_000);
  buyer.app.phone.reinstallApp();
  buyer.comesBack();
  buyer.waits(20_000);
  const { subscription } = vandrel;
  expect([subscription.isActive(), subscription.isRewardReady()]).toEqual([true, false]);
  expect(Object.keys(subscription.tokens)).toEqual(['subsMonth']);
});

test('a cancelled purchase changes nothing', () => {
  const buyer = new Buyer('app store', { level: 50 });
  buyer.till.outcome.set('cancel');
  subscribe(buyer);
  expect([buyer.answers, buyer.gain, vandrel.subscription.isActive()]).toEqual([[], 0, false]);
});

test.each([
  ['while the game runs', 0],
  ['by a restart', 1],
])('begins within a minute after a late confirmation, %s', (_name, restarts) => {
  const buyer = new Buyer('app store', { level: 50 });
  buyer.till.outcome.set('pending');
  subscribe(buyer);
  expect([buyer.answers, vandrel.subscription.isActive()]).toEqual([[], false]);
  buyer.till.settle.run({});
  if (restarts) buyer.comesBack();
  buyer.waits(50_000);
  expect([vandrel.subscription.isActive(), vandrel.subscription.isRewardReady()]).toEqual([true, true]);
  expect(buyer.consumptions).toEqual([1]);
});

test('is found again by the tokens alone, which the store has told before the game listened', () => {
  const buyer = new Buyer('app store', { level: 50, gameDelayMs: 5000 });
  // Paid, but the game never heard of it.
  vi.spyOn(vandrel.subscription, 'save').mockImplementation(() => {});
  vi.spyOn(vandrel.subscription, 'getInfo').mockReturnValue({});
  subscribe(buyer);
  buyer.comesBack();
  pass(3000);
  expect(vandrel.subscription.isActive()).toBe(true);
});

test('an answer that is older than the purchase, or than another answer, is dropped', () => {
  const buyer = new Buyer('app store', { level: 50 });
  const { subscription } = vandrel;
  const held = holdAnswers();
  subscription.reload();
  subscribe(buyer);
  for (const answer of held.splice(0)) answer({ active: false });
  expect(subscription.isActive()).toBe(true);
  subscription.reload();
  subscription.reload();
  held[1]!({ active: true });
  held[0]!({ active: false });
  expect(subscription.isActive()).toBe(true);
});

test.each([
  ['an empty body', '', true],
  ['null', 'null', true],
  ['an error', '{"error":"busy"}', true],
  ['a record without a verdict', '{}', false],
])('%s from the server', (_name, body, staysActive) => {
  const { app } = subscribe();
  app.servers.faults.add({ path: '/quillery/subscriptions/get', kind: 'lie', body });
  vandrel.subscription.reload();
  pass(2000);
  expect(vandrel.subscription.isActive()).toBe(staysActive);
});

test.each([
  ['the names of older releases', { android: { id: 'a', lastRewardTime: START_TIME } }, true],
  ['another platform', { ios: { active: true, rewardTime: START_TIME } }, false],
])('a stored record with %s', (_name, record, isActive) => {
  startGame({ level: 20, isOnline: false, stored: { quillery_subscription: record } });
  const { subscription } = vandrel;
  expect([subscription.isActive(), subscription.isRewardReady()]).toEqual([isActive, false]);
});

test("the server's copy adds tokens and replaces none", () => {
  subscribe();
  const { subscription } = vandrel;
  const own = subscription.tokens.subsMonth;
  const other = { productId: 'p', packageName: 'n', purchaseToken: 't' };
  subscription.updateInfo({ android: { active: true, tokens: { subsMonth: other, subsWeek: other } } });
  expect(subscription.tokens).toEqual({ subsMonth: own, subsWeek: other });
});

test.each([
  ['below level 45', 'app store', 44, false],
  ['at level 45', 'app store', 45, true],
  ['in a store without subscriptions', 'RuStore', 50, false],
] as const)('whether it is offered %s', (_name, way, level, isOffered) => {
  new Buyer(way, { level });
  expect(Subscription.IsAvailable()).toBe(isOffered);
});

/** Comes to a free map after `ms`, and counts the windows of that kind in this run. */
function countAfter(buyer: Buyer, ms: number, kind: abstract new () => unknown): number {
  skip(ms);
  // Other windows may come first, and use up the throttle for a minute.
  for (let turn = 0; turn < 3; turn++) {
    vandrel.placements.onFocusLostListenerPlacements();
    buyer.waits(65_000);
  }
  return buyer.app.windows.filter((window) => window instanceof kind).length;
}

test('offers itself after ten minutes of play, then every third day, and never to a subscriber', () => {
  const buyer = new Buyer('app store', { level: 50 });
  vandrel.placements.resetAllPlacements();
  const counts = [0, HOUR, 2 * DAY, DAY].map((ms) => countAfter(buyer, ms, SubscriptionWindow));
  subscribe(buyer);
  expect([...counts, countAfter(buyer, 4 * DAY, SubscriptionWindow)]).toEqual([0, 1, 1, 2, 2]);
});

test('a reward that waits opens the shop, once a day', () => {
  const buyer = subscribe();
  expect([HOUR, DAY, HOUR, DAY].map((ms) => countAfter(buyer, ms, ShopWindow))).toEqual([0, 1, 1, 2]);
});
