import { beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { AndroidPlatform } from './AndroidPlatform';
import { type Payload, type PayloadCallback, Platform } from './Platform';

const stored = new Map<string, unknown>();

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  stored.clear();
  Object.assign(connector, {
    info: { source: 'android', deviceID: '' },
    config: { testers: { android: { ids: ['android_1'], deviceIds: ['device'] } } },
    dataLoader: {
      read: (key: string) => stored.get(key),
      save: (key: string, value: unknown) => stored.set(key, value),
    },
  });
});

test('a new player gets an id that nobody guesses, and keeps it', () => {
  const ids = new Set<string>();
  for (let run = 0; run < 50; run++) {
    stored.clear();
    expect(new Platform('android').loadUserId()).toBe(true);
    const again = new Platform('android');
    expect(again.loadUserId()).toBe(false);
    expect(again.getUserID()).toMatch(/^__(0|[1-9]\d{0,14})$/);
    ids.add(again.getUserID()!);
  }
  expect(ids.size).toBe(50);
});

test('a page that two quick taps ask for opens once, and again when it is asked for later', () => {
  vi.useFakeTimers();
  const open = vi.fn();
  vi.stubGlobal('window', { open });
  const platform = new Platform('android');
  const tap = (address: string) => {
    platform.openUrl(address);
    vi.advanceTimersByTime(200);
  };
  for (const address of ['terms', 'terms', 'privacy']) tap(address);
  vi.advanceTimersByTime(1000);
  tap('privacy');
  vi.useRealTimers();
  vi.unstubAllGlobals();
  expect(open.mock.calls.map(([address]) => address)).toEqual(['terms', 'privacy', 'privacy']);
});

test('a change of the player is stored and told once', () => {
  const platform = new Platform('android');
  const heard: unknown[] = [];
  platform.on('userIdChanged', (change: unknown) => heard.push(change));
  platform.setUserID('__1');
  platform.setUserID('android_1');
  platform.setUserID('android_1');
  expect(heard).toEqual([
    { oldId: undefined, newId: '__1' },
    { oldId: '__1', newId: 'android_1' },
  ]);
  expect(platform.isTester()).toBe(true);
});

test('everybody who waits for the launch payload gets it, without its secrets', () => {
  const platform = new Platform('android');
  let answer: PayloadCallback | undefined;
  platform._parsePayload = (callback) => {
    answer = callback;
  };
  const heard: (Payload | undefined)[] = [];
  platform.parsePayload((payload) => heard.push(payload));
  platform.parsePayload((payload) => heard.push(payload));
  answer!({ promo: 'a', access_token: 'b', sid: 'c', user_sid_2: 'd', hashtag: 'e', signature: 'f' });
  expect(heard).toEqual(Array(2).fill({ promo: 'a', hashtag: 'e' }));
});

test('the campaign stands in for a missing channel, and an old answer does not undo the news', () => {
  const platform = new AndroidPlatform();
  platform._callNative = () => {};
  const heard: unknown[] = [];
  platform.on('attributionChanged', (attribution: unknown) => heard.push(attribution));
  platform.parsePayload((payload) => heard.push(payload));
  platform.onNativeEvent('onAttributionChanged', { attribution: { campaign: 'spring' } });
  platform.callCallback('AdjustPlugin.getAttribution', 1);
  expect(heard).toEqual(Array(2).fill({ campaign: 'spring', channel: 'spring' }));
});

test.each(['7', '"organic"', '["organic"]'])('an attribution of another form is none: %s', (answer) => {
  const platform = new AndroidPlatform();
  platform._callNative = () => {};
  const hear = vi.fn();
  platform.parsePayload(hear);
  platform.callCallback('AdjustPlugin.getAttribution', 0, answer);
  expect(hear).toHaveBeenCalledExactlyOnceWith(undefined);
});
