import { expect, test, vi } from 'vitest';
import { BANKS } from '../../../local/describePlayer';
import { RewardsList } from '../../player/rewards/RewardsList';
import type { Buyer } from '../../shop/testing/Buyer';
import { PUSHES, PushHelper } from '../../social';
import { pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../../words/testing/Player';
import { OldPiggyBankWindow } from '../oldpiggybank';
import { findBank } from './BankLogic';
import { PiggyBankWindow } from './PiggyBankWindow';
import { meetBank, startWithBank } from './testing/banks';

const DAY_MS = 86_400_000;

const listBanks = () => Object.values(BANKS).filter(findBank);
const countWindows = ({ app }: Buyer) =>
  app.windows.filter((window) => window instanceof PiggyBankWindow || window instanceof OldPiggyBankWindow)
    .length;

/** Only what a victory does to the bank. */
function win(type: number): void {
  const rewards = { hard: 1 };
  findBank(type)!.gamePlayed({ outcome: vandrel.Game.OUTCOME_VICTORY, rewards } as never);
  new RewardsList(rewards, { event: 'other' }).receiveRewards();
}

function goOn(buyer: Buyer, ms: number): void {
  skip(ms);
  buyer.comesBack();
  buyer.waits(3000);
}

const fillings: [name: string, type: number, bracket: number, item: string, ...amounts: number[]][] = [
  // At the start; wins until it opens; wins until it is full; the maximum.
  ['the old bank', BANKS.old, 0, 'piggybank500', 115, 10, 26, 270],
  ['the old bank of a big whale', BANKS.old, 4, 'piggybank25000', 5830, 10, 25, 13125],
  ['the new bank', BANKS.new, 0, 'kit2', 0, 30, 40, 600],
  ['the new bank of a big whale', BANKS.new, 4, 'kit100', 0, 30, 40, 30000],
];

test.each(fillings)(
  '%s starts alone and fills',
  (_name, type, bracket, item, start, toOpen, toFill, maximum) => {
    const buyer = meetBank(type);
    vi.spyOn(vandrel.paymentsHistory, 'classify').mockReturnValue(bracket);
    const sendPush = vi.spyOn(PushHelper, 'sendPush');
    for (let round = 0; round < 6; round++) vandrel.missionManager.run();
    expect(listBanks()).toEqual([type]);
    const bank = findBank(type)!;
    expect([bank.getProduct()!.itemId, bank.amount]).toEqual([item, start]);
    for (let wins = 1; wins <= toFill + 1; wins++) {
      win(type);
      expect([bank.isOpenable(), bank.isFull()], `${wins} wins`).toEqual([wins >= toOpen, wins >= toFill]);
    }
    expect(vandrel.missionManager.getWantToShowNewStateMission()).toBe(bank.mission);
    expect(['pig_unlocked', 'pig_full'].map((name) => buyer.listEvents(name).length)).toEqual([1, 1]);
    expect(sendPush.mock.calls).toEqual(type === BANKS.new ? [[PUSHES.PIGGY_BANK_FULL, DAY_MS]] : []);
    vandrel.dataLoader.processSaveQueue();
    buyer.app.restart();
    expect([findBank(type)!.amount, findBank(type)!.getProduct()!.itemId]).toEqual([maximum, item]);
  },
);

test.each([
  [BANKS.old, 106],
  [BANKS.new, 115],
])('the share of a won level is in bank %i before its window closes', (type, amount) => {
  const player = new Player(startWithBank(type, 100));
  player.opens();
  player.solves();
  player.restarts();
  expect(findBank(type)!.amount).toBe(amount);
});

test.each(Object.values(BANKS))(
  'bank %i stays as it is below its base and after a cancelled payment',
  (type) => {
    const buyer = meetBank(type, 174);
    const bank = findBank(type)!;
    bank.buy((isBought) => buyer.answers.push(isBought));
    bank.mission.result = bank.getBaseAmount();
    buyer.till.outcome.set('cancel');
    bank.buy((isBought) => buyer.answers.push(isBought));
    buyer.waits(2000);
    expect([buyer.answers, buyer.gain, findBank(type)?.isOpenable()]).toEqual([[true, false], 0, true]);
  },
);

test.each([
  ['worth buying gets a last offer', 175, 1],
  ['below its base goes silently', 174, 0],
])('an old bank %s, and the next comes two days later', (_name, amount, windows) => {
  const buyer = meetBank(BANKS.old, amount);
  goOn(buyer, 2 * DAY_MS);
  expect([countWindows(buyer), listBanks()]).toEqual([windows, []]);
  const canStart = () => vandrel.missionManager.canCreateTypes().missions.includes(BANKS.old);
  goOn(buyer, 2 * DAY_MS - 60_000);
  expect(canStart()).toBe(false);
  goOn(buyer, 60_000);
  expect(canStart()).toBe(true);
});

test('a full new bank reminds once a day, also over restarts', () => {
  const buyer = meetBank(BANKS.new, 600);
  buyer.waits(3000);
  const counts = [countWindows(buyer)];
  for (const ms of [1000, DAY_MS]) {
    goOn(buyer, ms);
    counts.push(buyer.listEvents('pig_nudge').length);
  }
  expect(counts).toEqual([1, 0, 1]);
});

test('a bank outlives a start without a network', () => {
  const app = startGame({ ...startWithBank(BANKS.old, 200), isOnline: false });
  app.showMap();
  pass(3000);
  expect(findBank(BANKS.old)?.mission.isRunning()).toBe(true);
});

test.each([
  [undefined, [0, 0]],
  [{ level: 9, amount: 1e9 }, [3, 13125]],
  [{ level: -1, amount: 'many' }, [0, 0]],
])('damaged details %j give a sound bank', (details, expected) => {
  const stored = { quillery_missions: [{ type: BANKS.old, started: START_TIME, details }] };
  startGame({ level: 24, stored });
  expect([findBank(BANKS.old)!.level, findBank(BANKS.old)!.amount]).toEqual(expected);
});
