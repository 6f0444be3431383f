import { expect, test } from 'vitest';
import { buyAtRandom } from '../testing/buyAtRandom';

const seeds = Array.from({ length: 20 }, (_, index) => index + 1);

test.each(seeds)('every payment is given once, whatever overlaps it: seed %i', (seed) => {
  expect(buyAtRandom(seed)).toEqual([]);
});
