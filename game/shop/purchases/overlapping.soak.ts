import { expect, test } from 'vitest';
import { buyAtRandom } from '../testing/buyAtRandom';

const seeds = Array.from({ length: 1000 }, (_, index) => 1000 + index);

test.each(seeds)('overlapping purchases, seed %i', (seed) => {
  expect(buyAtRandom(seed)).toEqual([]);
});
