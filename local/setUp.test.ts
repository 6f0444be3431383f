import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createMemoryStorage } from '../connector/core/storage/testing/createMemoryStorage';
import { DESTINATIONS } from './destinations';
import { MakersServers } from './servers/MakersServers';
import { setUpPhone } from './setUpPhone';
import { setUpServers } from './setUpServers';
import { TestPhone } from './testing/TestPhone';

const SATURDAY = new Date(2026, 11, 26, 15, 0);

let servers: MakersServers;
let storage: Storage;

beforeEach(() => {
  vi.useFakeTimers({ now: SATURDAY });
  servers = new MakersServers();
  storage = createMemoryStorage();
});
afterEach(() => void vi.useRealTimers());

function open(query: string) {
  const start = setUpServers(servers, new URLSearchParams(query));
  const phone = new TestPhone({ name: start.setup.phone, storage });
  setUpPhone(phone, start);
  return { ...start, phone, player: JSON.parse(phone.appStore.get('quillery') ?? 'null') };
}

const ask = (path: string) => servers.answer({ method: 'GET', path }).body;

test('options act once: what is left of the address keeps the phone and its player', () => {
  const { search, player } = open('phone=anna&level=17&coins=5&forward=2&debug&lang=de');
  expect([search, player]).toMatchObject(['?phone=anna&lang=de', { episode: 1, level: 1, gold: 5 }]);
  expect(open(search)).toMatchObject({ player, clockAheadMs: 7_200_000 });
  expect(ask('/quillery/config.json')).toMatchObject({ debugMode: true });
  expect(open('').player).toBeNull();
});

test.each([
  ['coins=500', { level: 0, gold: 500 }],
  ['registered=8', { level: 0, registered: SATURDAY.getTime() - 8 * 86_400_000 }],
])('%s makes a player without a level, too', (query, player) => {
  open('level=40');
  expect(open(query).player).toMatchObject({ episode: 0, ...player });
});

test('a weekday is the next one, or today', () => {
  const days = ['saturday', 'tuesday', 'tuesday', 'monday'].map((day) => {
    open(`weekday=${day}`);
    return new Date(servers.clock.now());
  });
  const tuesday = new Date(2026, 11, 29, 12);
  expect(days).toEqual([SATURDAY, tuesday, tuesday, new Date(2027, 0, 4, 12)]);
});

test('a wipe sets the clock back, and so reaches every phone, but only once', () => {
  open('phone=anna&level=5&forward=24&country=RU');
  expect(open('wipe').clockAheadMs).toBe(0);
  expect([open('phone=anna').player, ask('/country')]).toEqual([null, { countryCode: 'US' }]);
  open('phone=anna&level=5');
  expect(open('phone=anna').player).not.toBeNull();
});

test('a destination forgets the choices of the one before, but not the kind of build', () => {
  open('country=RU&platform.network=offline&debug');
  const { phone, player } = open('goto=veteran&coins=7');
  expect([phone.plugins.platform.controls.network.get(), ask('/country'), player.gold]).toEqual([
    'online',
    { countryCode: 'US' },
    7,
  ]);
  expect(ask('/quillery/config.json')).toMatchObject({ debugMode: true });
});

test('the debug build of a destination ends with it', () => {
  const isDebug = (query: string) => {
    open(query);
    return (ask('/quillery/config.json') as { debugMode: boolean }).debugMode;
  };
  const visits = ['goto=reported-error', '', 'goto=delete-account', 'goto=veteran'];
  expect(visits.map(isDebug)).toEqual([true, true, true, false]);
  expect(['goto=reported-error', 'debug', 'goto=veteran'].map(isDebug)).toEqual([true, true, true]);
});

test('every destination can be gone to', () => {
  for (const [name, { isFirstStart = false }] of Object.values(DESTINATIONS).flatMap((group) =>
    Object.entries(group),
  )) {
    expect(open(`goto=${name}`).player === null, name).toBe(isFirstStart);
  }
});

test.each([
  ['forward=-1', /only goes forward/],
  ['forward=1e30', /ends with the year 2199/],
  ['level=0', /from 1 on/],
  ['coins=many', /must be a number/],
  ['country=XX', /Known: US/],
  ['goto=moon', /Known: .*veteran/],
  ['platform.netwrok=offline', /Known: .*platform\.network/],
  ['phone=a:b', /only letters/],
])('%s is refused with a reason', (query, reason) => {
  expect(() => open(query)).toThrow(reason);
});
