import { expect, test } from 'vitest';
import { playInterrupted } from './testing/playInterrupted';

test('two devices whose pages are killed at any moment never end with less than was acknowledged', () => {
  const { faults, kills } = playInterrupted({ from: 1, to: 18 });
  expect(faults).toEqual([]);
  // A run that no longer hits the dangerous moments would prove nothing.
  expect(Math.min(kills.pull!, kills.push!, kills.conflict!)).toBeGreaterThan(50);
});
