import { beforeEach, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { PseudoRandom } from './PseudoRandom';

beforeEach(() => {
  Object.assign(vandrel, { config: { debugMode: false } });
  PseudoRandom.CHANNELS.clear();
});

function draw(random: PseudoRandom, count: number): number[] {
  return Array.from({ length: count }, () => random.nextInt());
}

/** Computed apart from this code, in plain double arithmetic. */
const sequences: [name: string, seed: string | number, first: number[]][] = [
  ['a small state, where nothing is lost', 1, [1103527590, 377401600, 333417792]],
  ['the largest state, where an exact product would give 1043980748', 2147483647, [1043980800, 1837197824]],
  ['a fraction and a sign do not count', -7.9, [1282168116, 642666240]],
  ['a name', 'competition', [1099886592, 385638400, 1857359936]],
  ['a player joined with a test, whose hash leaves 32 bits', 'player21-experiment', [174439552, 935359168]],
];
test.each(sequences)('draws the same on every device: %s', (_name, seed, first) => {
  const random = new PseudoRandom('x');
  random.seed(seed);
  expect(draw(random, first.length)).toEqual(first);
});

test('a named channel starts from its name on every run and is shared by its users', () => {
  expect(draw(PseudoRandom.GET('competition'), 1)).toEqual([1099886592]);
  expect(draw(PseudoRandom.GET('competition'), 1)).toEqual([385638400]);
  PseudoRandom.CHANNELS.clear();
  expect(draw(PseudoRandom.GET('competition'), 1)).toEqual([1099886592]);
  expect(PseudoRandom.GET()).toBe(PseudoRandom.GET());
});

test('a seed for one call leaves the channel where it was', () => {
  const random = PseudoRandom.GET('tap');
  const { state } = random;
  const letters = [...'abcdef'];
  expect(random.shuffle(letters, 5).join('')).toBe('ceafbd');
  expect(letters.join('')).toBe('abcdef');
  random.random(1, 6, false);
  expect(random.state).toBe(state);
});

test('bounds, empty lists and short lists', () => {
  const random = PseudoRandom.GET('tap');
  const dice = new Set(Array.from({ length: 200 }, () => random.random(5)));
  expect([...dice].sort()).toEqual([0, 1, 2, 3, 4]);
  const { state } = random;
  expect([random.choose([]), random.state]).toEqual([undefined, state]);
  expect(random.random(3, 3)).toBe(3);
  expect(random.state).not.toBe(state);
  const numbers = [1, 2, 3];
  expect(random.chooseN(numbers, 5).sort()).toEqual([1, 2, 3]);
  expect(numbers).toEqual([]);
});

test('values without a weight share what the others leave, and come in the order of their indices as texts', () => {
  const random = PseudoRandom.GET('tap');
  const weights = [0.5];
  random.probability(2, weights, ['a', 'b', 'c']);
  expect(weights).toEqual([0.5, 0.25, 0.25]);
  const pickOne = vi.spyOn(random, 'pickOne');
  for (const index of [2, 10, undefined]) pickOne.mockReturnValueOnce(index);
  expect(random.probability(3, [], [...'abcdefghijk'])).toEqual(['k', 'c']);
});
