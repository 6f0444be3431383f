import { expect, test } from 'vitest';
import { collectErrors, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DAY, listLogged } from './testing/events';

const day = (ago: number, value: number, count?: number) => ({
  event: Math.floor(START_TIME / DAY) - ago,
  value,
  count,
});

test('the pace counts the days between two of play, and no step of a day without a count', () => {
  const record = { active_time: [day(4, 15, 15), day(0, 10, 10)], kingscup: [day(4, 42)] };
  startGame({ stored: { quillery_personal_best: record }, user: { visited: START_TIME + 1 } });
  const { personalBest } = vandrel;
  personalBest.addPoint('kingscup', 3);
  personalBest.addPoint('kingscup', 5);
  expect(personalBest.getData().kingscup?.[1]).toEqual(day(0, 8, 2));
  expect(personalBest.getPerDaySpeed('kingscup')).toBe(10);
  expect(personalBest.getPerMinutesSpeed('kingscup')).toBe(2);
  expect(personalBest.getAvgStep('kingscup')).toBe(4);
});

test('a new day forgets what is 30 days old or still to come, and reports the rest', () => {
  const record = { kingscup: [day(30, 7, 1), day(29, 5, 1)], lightning: [day(31, 1, 1), day(-300, 1, 1)] };
  const user = { registered: START_TIME - 40 * DAY, visited: START_TIME - 29 * DAY };
  const app = startGame({ stored: { quillery_personal_best: record }, user });
  expect(vandrel.personalBest.getData()).toEqual({ kingscup: [day(29, 5, 1)] });
  expect(listLogged(app, /^(kingscup|lightning)_(day|avg_step)$/)).toMatchObject([
    ['kingscup_day', { value: 0 }],
    ['kingscup_avg_step', { value: 5 }],
  ]);
});

test('points that are no number and a speed that is not set are reported', () => {
  startGame();
  const { personalBest } = vandrel;
  const errors = collectErrors(() => {
    for (const value of ['12', 'many']) personalBest.addPoint('lightning', value as never);
    expect(personalBest.getDefaultPerMinuteSpeed('spacerace')).toBeUndefined();
    expect(personalBest.getDefaultPerDaySpeed('kingscup')).toBe(60);
  });
  expect([errors.length, personalBest.getData().lightning]).toEqual([3, [day(0, 12, 1)]]);
});
