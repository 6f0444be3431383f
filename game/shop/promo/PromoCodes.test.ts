import { expect, test } from 'vitest';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { PromoCodes } from './PromoCodes';

const CODES = { SUN: { reward: { hard: 5 } }, LATE: { reward: { hard: 9 }, available: { actualLevel: 30 } } };

test('a code pays once, over a restart too, and no other text pays', () => {
  const app = startGame({ level: 20 });
  expect(vandrel.promoCodes.hasAvailableCodes()).toBe(false);
  Object.assign(PromoCodes.CODES, CODES);
  const use = (code: string) => vandrel.promoCodes.useCode(code);
  expect(['SUN', 'SUN', 'LATE', '', 'constructor'].map(use)).toEqual([
    { hard: 5 },
    false,
    false,
    false,
    false,
  ]);
  pass(2000);
  app.restart();
  Object.assign(PromoCodes.CODES, CODES);
  expect(use('SUN')).toBe(false);
});
