/*
 * A loss bigger than the score leaves zero, and listeners hear that total, not the loss.
 */
import { expect, test, vi } from 'vitest';
import { Score } from './Score';

test('points never fall below nothing', () => {
  const score = new Score(3);
  const updates = vi.fn();
  score.on('onUpdate', updates);
  score.addPoints(-5, 'extra');
  expect([score.getPoints(), updates.mock.calls]).toEqual([0, [[0, 'extra']]]);
});
