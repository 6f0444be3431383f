import { beforeEach, expect, test, vi } from 'vitest';
import { type App, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { RewardsList } from '../rewards/RewardsList';
import type { User } from './User';

const DAY = 86400000;
let app: App;
let user: User;

function restart(): void {
  app.restart();
  ({ user } = vandrel);
}

const save = () => vandrel.dataLoader.processSaveQueue();
const named = (name: string) => app.events.filter(([event]) => event === name);

beforeEach(() => {
  app = startGame();
  ({ user } = vandrel);
});

test('the coins of a won level are there once, whenever the page is reloaded', () => {
  save();
  const win = () => {
    const rewards = new RewardsList({ hard: 7 }, { event: 'level_complete' });
    rewards.receiveRewards();
    rewards.receiveRewards();
    return rewards;
  };
  win();
  restart();
  expect(user.gold).toBe(0);

  const rewards = win();
  save();
  restart();
  expect(user.gold).toBe(7);
  rewards.updateViewAmount();
  save();
  restart();
  expect([user.gold, user.progressCompare]).toEqual([7, 3]);
});

const wrong: [name: string, amount: unknown][] = [
  ['no price at all', undefined],
  ['a price that is no number', Number.NaN],
  ['a price as text', '10'],
  ['a negative price', -10],
  ['an endless price', Infinity],
];
test.each(wrong)('%s changes nothing', (_name, amount) => {
  user.earnHard('gift', 50);
  user.setSoft(50, false, { event: 'gift' });
  const onCantTake = vi.spyOn(user, 'onCantTakeGold');
  expect(user.spendHard('booster', amount as number)).toBe(false);
  expect(user.spendSoft('booster', amount as number)).toBe(false);
  user.earnHard('gift', amount as number);
  user.setSoft(amount as number);
  expect([user.gold, user.soft, user.progressCompare]).toEqual([50, 50, 4]);
  expect(onCantTake).not.toHaveBeenCalled();
  expect(() => vi.runOnlyPendingTimers()).toThrow(/wrong amount/);
});

test('paying takes the price or nothing, and a nearly empty purse is noted once', () => {
  const changes: unknown[] = [];
  user.on('changeHard', (gold) => changes.push(gold));
  user.onCantTakeGold = (missing) => changes.push(`${missing} short`);
  user.earnHard('gift', 120);
  expect([130, 30, 30, 0].map((price) => user.spendHard('hint', price))).toEqual([false, true, true, true]);
  expect(changes).toEqual([120, '10 short', 90, 60]);
  expect(named('low_hard')).toEqual([['low_hard', { value: 90, itemId: 'hint' }]]);
});

test('exactly the price is enough, and spent coins stay spent after a restart', () => {
  user.earnHard('gift', 50);
  save();
  expect(user.spendHard('hint', 50)).toBe(true);
  save();
  restart();
  expect(user.gold).toBe(0);
});

test('a changed record is queued for the server, unless it is only to be stored', () => {
  app.sendTasks.length = 0;
  user.save(false);
  expect(app.sendTasks).toEqual([]);
  user.earnHard('gift', 50);
  expect(app.sendTasks).toContain('users');
});

test('a record of an older release loads as what it means', () => {
  const record = { gold: null, visited: Date.now() - 20 * DAY, cheater: 1, exp: '12.9' };
  app.phone.appStore.set(
    'quillery',
    JSON.stringify({ ...record, channel: `storeSearchAd_${'x'.repeat(150)}` }),
  );
  restart();
  expect(user).toMatchObject({ gold: 0, cheater: true, channel: 'bing', firstSession: false });
  expect([vandrel.exp.getExp(), user.isReturnedPlayer()]).toEqual([12, true]);
  user.setChannel('y'.repeat(150));
  expect(user.channel).toHaveLength(100);
});

test('the advertising id counts as reported only when the server has taken it', () => {
  const report = (isOnline: boolean) => {
    restart();
    if (!isOnline) app.servers.faults.add({ kind: 'cut', path: '/quillery-rest/users', done: true });
    connector.info.deviceID = 'ad-1';
    user.updateIDFA();
    pass(1500);
    return app.requests.filter(({ body }) => body?.includes('ad-1')).length;
  };
  expect([report(false), report(true), report(true)]).toEqual([1, 1, 0]);
});

const gifts: [name: string, gold: number, lastPaymentDays: number, hard: number][] = [
  ['little money', 100, Infinity, 40],
  ['much', 650, Infinity, 10],
  ['very much', 1200, Infinity, 5],
  ['very much, paid for two days ago', 1200, 2, 10],
  ['very much, paid for today', 1200, 0.5, 37],
];
test.each(gifts)('a gift to a player with %s', (_name, gold, days, hard) => {
  user.earnHard('gift', gold);
  vandrel.paymentsHistory.getLastPaymentTime = () => Date.now() - days * DAY;
  const gift = { hard: 37, randomBoosters: { amount: 3, types: [3] } };
  expect(user.prepareRewardByRich(gift)).toEqual({ hard, boosters: { 3: 3 } });
  expect(gift.hard).toBe(37);
});

test('the channel is asked for until somebody knows it, and the answer comes once', () => {
  const platform = connector.platform as unknown as Record<string, unknown>;
  const done = vi.fn();
  const ask = (payload: unknown, promo?: string) => {
    platform.parsePayload = (answer: (value: unknown) => void) => answer(payload);
    platform.calcPromo = (answer: (value: unknown) => void) => answer(promo);
    user.calcChannel(done);
    return user.channel;
  };
  expect([ask(undefined), ask({ campaign: 'x' }, 'friend'), ask({ channel: 'ads' }, 'friend')]).toEqual([
    undefined,
    'friend',
    'ads',
  ]);
  expect(done).toHaveBeenCalledTimes(3);
});
