import { expect, test } from 'vitest';
import { Household } from './testing/Household';

const firstSeeds = Array.from({ length: 50 }, (_, index) => 1000 + index * 100);

test.each(firstSeeds)('a hundred households, from seed %i', (from) => {
  for (let seed = from; seed < from + 100; seed++) {
    const household = new Household(seed);
    expect(household.play(20), `seed ${seed}\n${household.log.join('\n')}`).toEqual([]);
  }
});
