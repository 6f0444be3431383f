import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrel } from '../../vandrel';
import { PlatformLogic } from './PlatformLogic';

const errors = vi.hoisted(() => [] as unknown[]);
vi.mock('../../core/errors', () => ({ throwAsync: (error: unknown) => errors.push(error) }));

const logEvent = vi.fn();
const create = vi.fn();
let notifications: EventEmitter & { isClientSender: () => boolean };

const service = () => Object.assign(new EventEmitter(), { oneOf: () => false });

beforeEach(() => {
  notifications = Object.assign(new EventEmitter(), { isClientSender: () => true });
  vi.stubGlobal('location', { search: '' });
  vi.stubGlobal('connector', {
    info: { source: 'android', isNative: true, deviceID: 'phone' },
    config: {},
    OK: 'ok',
    VK: 'vk',
    notifications,
    payments: service(),
    social: service(),
    ads: service(),
    platform: service(),
  });
  Object.assign(vandrel, { config: {}, metrics: { logEvent }, notification: { create } });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
  errors.length = 0;
});

class OKLogic extends PlatformLogic {}
class VKLogic extends PlatformLogic {}

const sources: [name: string, source: string, config: object, Logic: typeof PlatformLogic][] = [
  ['the app', 'android', {}, PlatformLogic],
  ['a portal', 'ok', {}, OKLogic],
  ['a portal behind the page of another', 'ok', { ok: { bridge: true } }, VKLogic],
];
test.each(sources)('%s is served by its own logic', (_name, source, config, Logic) => {
  Object.assign(PlatformLogic.LOGICS, { ok: OKLogic, vk: VKLogic });
  connector.info.source = source;
  Object.assign(connector.config, config);
  const logic = PlatformLogic.create();
  expect(logic.constructor).toBe(Logic);
  expect(logic.reportScore ?? logic.onConnected).toBeUndefined();
});

test('what the connector says becomes metrics and reports, for developers also notices', () => {
  PlatformLogic.create();
  const { ads, social, payments } = connector as unknown as Record<string, EventEmitter>;
  ads!.trigger('stream:logs', 'ad_ready', { limit: 'x' });
  payments!.trigger('stream:error', 'no store');
  social!.trigger('stream:debug', 'hello');
  vandrel.config.debugMode = true;
  social!.trigger('stream:debug', 'developer');
  expect([logEvent.mock.calls, errors]).toEqual([[['ad_ready', { limit: 'x' }]], ['no store']]);
  expect(create.mock.calls).toEqual([['developer']]);
});

test('pushes are counted when they are opened, and when this device has sent them', () => {
  PlatformLogic.create();
  notifications.trigger('pushClicked', 'chest');
  notifications.trigger('pushSent', { code: 'cup' });
  notifications.isClientSender = () => false;
  notifications.trigger('pushSent', { code: 'cup' });
  expect(logEvent.mock.calls.map(([name]) => name)).toEqual(['push_click-chest', 'push_send-cup']);
});

test('knows which ids are made up', () => {
  const { isTmpId, isDeviceId } = PlatformLogic;
  expect([isTmpId('__12'), isTmpId('12'), isTmpId('')]).toEqual([true, false, false]);
  expect([isDeviceId('phone'), isDeviceId('12')]).toEqual([true, false]);
  connector.info.deviceID = '';
  expect(isDeviceId('')).toBe(false);
});
