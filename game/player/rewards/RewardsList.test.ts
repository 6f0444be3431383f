import { beforeEach, expect, test, vi } from 'vitest';
import { startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { pendingRewards } from './PendingRewards';
import { Reward } from './Reward';
import type { RewardRecord } from './RewardRecord';
import { RewardsList } from './RewardsList';
import { RewardTypes } from './RewardTypes';

beforeEach(() => void startGame());

const show = ({ rewards }: RewardsList) => rewards.map((reward) => `${reward.type} ${reward.getText('x')}`);

const records: [name: string, record: RewardRecord, shown: string[], cost: number][] = [
  ['coins and boosters', { hard: 50, boosters: { cheap: 2 } }, ['hard 50', 'boosters x2'], 370],
  ['a type of another game', { unlimitedLives: '1 hour', soft: 417 }, ['soft 417'], 100],
  [
    'points for a mission that does not run',
    { mission: { missionType: 7, amount: 3 }, hard: 1 },
    ['hard 1'],
    1,
  ],
  ['nothing but experience, which is not earned here', { exp: 5 }, ['boosters x1'], 160],
  ['nothing but moves, which this game lacks', { moves: 5 } as RewardRecord, ['moves 5'], 0],
  ['no amount', { hard: 0 }, ['boosters x1'], 160],
];
test.each(records)('a reward with %s', (_name, record, shown, cost) => {
  expect(show(new RewardsList(record))).toEqual(shown);
  expect(RewardsList.calcCost(record)).toBeCloseTo(cost);
  expect(RewardsList.calcCost(new RewardsList(record))).toBeCloseTo(cost);
});

test('times are summed and priced as times, whatever their units', () => {
  const sum = Reward.TimeValue.sumValues('1 hour', Reward.TimeValue.sumValues('30 minutes', undefined));
  expect([sum, Reward.TimeValue.getPrice(sum)]).toEqual(['90 minutes', 12]);
});

test('without any booster a substitute is paid in coins', () => {
  vandrel.boosters.getCheapestId = () => undefined;
  expect(show(new RewardsList({}))).toEqual(['hard 160']);
});

test('what a server sends for an amount is credited as a number, or not at all', () => {
  const receive = (hard: unknown) =>
    new RewardsList({ hard } as RewardRecord, { event: 'chat' }).receiveRewards();
  receive('25');
  expect(vandrel.user.gold).toBe(25);
  for (const wrong of ['1e9', 'many', -5, { amount: 5 }]) receive(wrong);
  expect(vandrel.user.gold).toBe(25);
  expect(pendingRewards.get('hard')).toBe(25);
  expect(() => vi.runOnlyPendingTimers()).toThrow('RewardTypes.hard - 1e9');
});

test('counters wait for the flight, unless the player has spent meanwhile', () => {
  const shown: number[] = [];
  vandrel.environment.setScene('main');
  vandrel.user.on('changeHard', (gold) => shown.push(gold! - pendingRewards.get('hard')));
  const win = (hard: number) => {
    const rewards = new RewardsList({ hard }, { event: 'level_complete' });
    rewards.receiveRewards();
    return rewards;
  };
  const [first, second] = [win(50), win(7)];
  expect([vandrel.user.gold, shown, pendingRewards.get('hard')]).toEqual([57, [], 57]);
  expect(pendingRewards.describe()).toBe(
    'hard: pending=57 (reward=50 age=0s screen=main location=main, reward=7 age=0s screen=main location=main)',
  );
  first.updateViewAmount();
  first.updateViewAmount();
  expect(shown).toEqual([50]);
  vandrel.user.spendHard('hint', 10);
  second.updateViewAmount();
  expect([shown, pendingRewards.describe()]).toEqual([[50, 47], 'hard: pending=0 releases=1']);
});

test('rewards fly one after the other, the next one when most icons of the last are on their way', () => {
  const delays: unknown[] = [];
  vi.spyOn(Reward.prototype, 'collectRewardsAnimation').mockImplementation((_source, options) => {
    delays.push([options?.delay, options?.jumpSide]);
  });
  const list = new RewardsList([{ hard: 100 }, { hard: 3 }, { hard: 1 }]);
  expect(list.collectRewardsAnimation()).toBe(4500);
  expect(delays.splice(0)).toEqual([
    [0, 'left'],
    [2500, 'right'],
    [3750, 'left'],
  ]);
  expect(list.collectRewardsAnimation(undefined, { allAtOnce: true })).toBe(0);
  expect(delays.splice(0)).toEqual(Array(3).fill([0, 'left']));
  list.collectRewardsAnimation(undefined, { allAtOnce: true, jumpSide: 'right' });
  expect(delays).toEqual(Array(3).fill([0, 'right']));
});

test('sums of rewards', () => {
  const points = [7, 9].map((missionType) => ({ missionType, amount: 1 }));
  const a = { hard: 5, boosters: { 3: 2, 24: 1 }, lives: '2 hours', mission: points[0] };
  const b = { hard: 7, soft: 3, boosters: { 3: 1 }, lives: '1 hour', mission: points[1] };
  expect(RewardsList.sumRewards(a, b)).toEqual({
    hard: 12,
    soft: 3,
    boosters: { 3: 3, 24: 1 },
    lives: '1 hour',
    mission: points,
  });
});

test('a later registration takes over one key, not its aliases', () => {
  const { hard, rubies } = RewardTypes;
  const own = Reward.register('hard', { getPrice: () => 1 });
  expect([new Reward('hard', 9).calcPrice(), new Reward('rubies', 9).calcPrice()]).toEqual([1, 9]);
  expect([own.type, rubies]).toEqual(['hard', hard]);
  Object.assign(RewardTypes, { hard });
  expect(() => new Reward('gems', 1)).toThrow('Unknown reward type: gems');
});
