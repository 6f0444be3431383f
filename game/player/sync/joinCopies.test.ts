import { beforeEach, expect, test } from 'vitest';
import { compactTime } from '../../core/intervals';
import { startGame } from '../../testing/startGame';
import { KEPT_PAYMENTS } from './boughtGoods';
import { joinCopies } from './joinCopies';

const DAY_MS = 24 * 3600_000;
/** Compact times know no seconds. */
const timeOf = (day: number) => compactTime(Date.UTC(2026, 0, 1) + day * DAY_MS);

/** One payment of 500 coins on each of the days. `known` are those whose notes and places have made room. */
function createCopy(
  days: number[],
  { known = [], isOld = false }: { known?: number[]; isOld?: boolean } = {},
) {
  const notes = days.map((day) => ({ id: 'gold500', time: timeOf(day), paymentId: `P${day}`, hard: 500 }));
  return {
    users: { gold: 1000, progressCompare: 0 },
    paymentshistory: { ids: days.map(() => 'gold500'), time: days.map(timeOf), price: days.map(() => 299) },
    syncedStorage: isOld ? {} : { bought: notes, boughtIds: [...known, ...days].map((day) => `P${day}`) },
  };
}

const list = (from: number, length: number) => Array.from({ length }, (_, index) => from + index);
const FULL = list(10, KEPT_PAYMENTS);

beforeEach(() => void startGame({ level: 5 }));

const cases: [name: string, winner: object, loser: object, gain: number][] = [
  ['that both know', createCopy([1, 2]), createCopy([1, 2]), 0],
  ['that only the other knows', createCopy([1]), createCopy([1, 2]), 500],
  ['before one that both know', createCopy([1, 3]), createCopy([1, 2, 3]), 500],
  [
    'before one that both know, in a full history',
    createCopy(FULL),
    createCopy([...list(12, 22), 33.5, 34]),
    500,
  ],
  ['that a full history has dropped', createCopy(FULL, { known: list(1, 9) }), createCopy(list(5, 10)), 0],
  [
    'that an older release has sold',
    createCopy([1], { isOld: true }),
    createCopy([1, 2], { isOld: true }),
    500,
  ],
  [
    'that an older release has sold, and that a full history has never held',
    createCopy(FULL, { isOld: true }),
    createCopy([...FULL.slice(0, 3), 12.5], { isOld: true }),
    500,
  ],
  [
    'that an older release has sold, and a full history has dropped',
    createCopy(FULL, { isOld: true }),
    createCopy(list(5, 10), { isOld: true }),
    0,
  ],
];
test.each(cases)('a payment %s', (_, winner, loser, gain) => {
  const joined = joinCopies({ ...winner }, { ...loser });
  expect(joined.users).toMatchObject({ gold: 1000 + gain });
  expect(joinCopies(joined, { ...loser }).users).toEqual(joined.users);
});
