import { expect, test } from 'vitest';
import { playInterrupted } from './testing/playInterrupted';

const firstSeeds = Array.from({ length: 100 }, (_, index) => 1000 + index * 10);

test.each(firstSeeds)('ten hours with killed pages, from seed %i', (from) => {
  expect(playInterrupted({ from, to: from + 9 }).faults).toEqual([]);
});
