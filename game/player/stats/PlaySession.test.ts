import { beforeEach, expect, test, vi } from 'vitest';
import { type App, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DeviceFingerprint, parseBrowser } from './DeviceFingerprint';

const DAILY = /^(shop|left|right)$/;
let app: App;

beforeEach(() => {
  app = startGame();
});

const names = (pattern: RegExp) => app.events.map(([name]) => name).filter((name) => pattern.test(name));

test('once a day is once a day, over restarts too, and shared by events with one key', () => {
  vandrel.playSession.logEventOnce('shop');
  vandrel.playSession.logEventOnce('left', { key: 'door' });
  vandrel.dataLoader.processSaveQueue();
  const before = names(DAILY);
  app.restart();
  vandrel.playSession.logEventOnce('shop');
  vandrel.playSession.logEventOnce('right', { key: 'door' });
  expect([...before, ...names(DAILY)]).toEqual(['shop', 'left']);
  vandrel.playSession.updateInfo();
  vandrel.playSession.logEventOnce('shop');
  expect([...before, ...names(DAILY)]).toEqual(['shop', 'left', 'shop']);
});

test('a new day of play reports the device under the same mark, however it is held', () => {
  const hold = (width: number, height: number) => {
    vi.stubGlobal('screen', { width, height });
    vi.stubGlobal('document', { getElementById: () => null });
    vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 Chrome/120.0 Safari/537.36', language: 'en' });
    Reflect.get(connector._metrics, 'bus').trigger('startDay');
    vandrel.eventBus.trigger('scene_shown');
    vi.advanceTimersByTime(1500);
    const [, parameters] = app.events.filter(([name]) => name === 'device_fingerprint').at(-1)!;
    return parameters as { itemId: string; details: { traits: object } };
  };
  const upright = hold(1080, 2340);
  expect(upright.details.traits).toMatchObject({ screen: '2340x1080', browser: 'chrome' });
  expect(upright.itemId).toMatch(/^[\da-f]{8}$/);
  expect(hold(2340, 1080).itemId).toBe(upright.itemId);
  expect(DeviceFingerprint.hash({ ...DeviceFingerprint.collectTraits(), os: 'x' }, ['os'])).toBe('00000078');
});

test('counters and distributions', () => {
  const { playSession } = vandrel;
  playSession.updateInfo();
  playSession.inc('won');
  playSession.inc('won', 2);
  playSession.inc('words', 1, 'a');
  playSession.inc('words', 4, 'b');
  expect(playSession.getInfo()).toEqual({ won: 3, words: { a: 1, b: 4 } });
  for (const value of [0.5, 0.2, 1.5]) playSession.logDistribution('part', value, [0.4, 0.2, 1, 0.6, 0.8]);
  expect(names(/^part/)).toEqual(['part-2', 'part-0', 'part-5']);
});

test.each([
  ['Mozilla/5.0 Chrome/120.0.1 Safari/537 Edg/119.0', { browser: 'edge', version: '119' }],
  ['Mozilla/5.0 FxiOS/9.1 Safari/605', { browser: 'firefox', version: '9' }],
  ['Something else', { browser: 'other', version: '' }],
])('the browser of %s', (userAgent, expected) => {
  expect(parseBrowser(userAgent)).toEqual(expected);
});

type Status = ReturnType<typeof connector.ads.getStatus>;
const money: [name: string, payments: Status, ads: Status, monetization: string][] = [
  ['everything works', 'connected', 'connected', 'regular'],
  ['payments may still come', 'disconnected', 'disabled', 'regular'],
  ['only ads', 'disabled', 'connected', 'ads'],
  ['nothing', 'disabled', 'disabled', 'disabled'],
];
test.each(money)('the game earns its money when %s', (_name, payments, ads, monetization) => {
  const changes: unknown[] = [];
  vandrel.flags.monetization = 'regular';
  vandrel.flags.on('change:monetization', (value: unknown) => changes.push(value));
  vi.spyOn(connector.payments, 'oneOf').mockReturnValue(false);
  vi.spyOn(connector.payments, 'getStatus').mockReturnValue(payments);
  vi.spyOn(connector.ads, 'getStatus').mockReturnValue(ads);
  vandrel.flags.update();
  vandrel.flags.update();
  expect(vandrel.flags.monetization).toBe(monetization);
  expect(changes).toEqual(monetization === 'regular' ? [] : [monetization]);
});
