import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readAs, type Shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { Country } from './Country';

let stored: unknown;
let answerCountry: (isSucceeded: boolean, code?: string) => void;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  stored = undefined;
  vi.stubGlobal('connector', {
    info: {},
    multi: {
      getCountry: (callback: typeof answerCountry) => {
        answerCountry = callback;
      },
    },
  });
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    dataLoader: {
      read: (_key: string, form: Shape<unknown>) => readAs(form, stored),
      save: (_key: string, value: unknown) => (stored = value),
    },
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const tiers: [country: string | undefined, tier: string][] = [
  ['US', 'T1'],
  ['PL', 'T2'],
  ['RU', 'T3'],
  ['IN', 'T4'],
  [undefined, 'T4'],
];
test.each(tiers)('%s belongs to %s', (country, tier) => {
  stored = country && { country };
  expect(new Country().getCountryTier()).toBe(tier);
});

test('the country of the last start counts until the server knows better', () => {
  stored = { country: 'DE' };
  const country = new Country();
  const changes = vi.fn();
  country.on('update', changes);
  answerCountry(false);
  answerCountry(true, 'DE');
  expect([country.getCountry(), changes.mock.calls]).toEqual(['DE', []]);
  answerCountry(true, 'FR');
  expect([new Country().getCountry(), changes.mock.calls]).toEqual(['FR', [['FR']]]);

  stored = undefined;
  const ready = vi.fn();
  new Country().whenReady(ready);
  expect(ready).not.toHaveBeenCalled();
  answerCountry(true, 'IT');
  expect(ready).toHaveBeenCalledWith('IT');
});
