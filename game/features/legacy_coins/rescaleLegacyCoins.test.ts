import { expect, test } from 'vitest';
import shipped from '../../../content/bundles/player/rewardsconfig/rewardsconfig_json';
import { rescaleLegacyCoins } from './rescaleLegacyCoins';

type Tables = typeof shipped;

function rescale(): Tables {
  const tables = structuredClone(shipped);
  rescaleLegacyCoins(tables);
  // Two tests in one process, or a script that is loaded twice.
  rescaleLegacyCoins(tables);
  return tables;
}

const rows: [name: string, read: (tables: Tables) => unknown, expected: unknown][] = [
  ['a price list', ({ PiggyBank }) => PiggyBank.hard, [450, 1500, 6000, 22500]],
  ['a list deeper in', ({ PiggyBank }) => PiggyBank.full.hard, [600, 2000, 8000, 30000]],
  [
    'boosters, in fives',
    ({ Boosters }) => Object.values(Boosters).map(({ hard }) => hard),
    [160, 325, 475, 75, 125, 160],
  ],
  ['a sale, in tens', ({ PromotionSale }) => PromotionSale.map(({ reward }) => reward.hard), [960, 1750]],
  ['prices of a sale', ({ PromotionSale }) => PromotionSale.map(({ hardPrice }) => hardPrice), [2500, 750]],
  ['gifts of a sale', ({ Supplies }) => Supplies.rewards.flatMap(({ hard }) => hard ?? []), [50, 180, 960]],
  [
    'steps of a sale',
    ({ ChainSale }) => ChainSale.flatMap(({ reward }) => reward.hard ?? []),
    [110, 110, 40, 50, 700, 350],
  ],
  [
    'a level, and its kind that is called "hard"',
    ({ LevelBasicReward }) => Object.values(LevelBasicReward).map(({ hard }) => hard),
    [7, 12, 15, 25],
  ],
  ['an odd amount', ({ stickers1 }) => stickers1.hardPrice, 437],
  ['a single coin', ({ CheapProduct }) => CheapProduct.hard, 0],
  ['what is no coin', ({ DailyCup }) => DailyCup[0], shipped.DailyCup[0]],
];
test.each(rows)('rescales %s', (_name, read, expected) => {
  expect(read(rescale())).toEqual(expected);
});

test('fractions are exact, and lists of several kinds are only walked through', () => {
  const tables = { a: { hard: 10.5 }, b: { hard: [8, { hard: 8 }] } };
  const products = { gold500: { reward: { hard: 375 } }, other: { reward: 1 } };
  rescaleLegacyCoins(tables, products);
  expect(tables).toEqual({ a: { hard: 2.625 }, b: { hard: [8, { hard: 2 }] } });
  expect(products).toEqual({ gold500: { reward: { hard: 500 } }, other: { reward: 1 } });
});
