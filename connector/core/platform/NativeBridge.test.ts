import { beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { NativeBridge, type NativeData } from './NativeBridge';

interface Call {
  method: string;
  record: Record<string, unknown> & { _callId: number };
}

class Bridge extends NativeBridge {
  calls: Call[] = [];

  override _callNative(method: string, record: object): void {
    this.calls.push({ method, record: record as Call['record'] });
  }
}

const encode = (data: unknown) => encodeURIComponent(JSON.stringify(data));

let bridge: Bridge;
let log: ReturnType<typeof vi.spyOn>;
let warn: ReturnType<typeof vi.spyOn>;
const logEvent = vi.fn();

beforeEach(() => {
  bridge = new Bridge('android');
  Object.assign(connector, { metrics: { logEvent } });
  logEvent.mockClear();
  log = vi.spyOn(console, 'log').mockImplementation(() => {});
  log.mockClear();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  warn.mockClear();
});

/** Calls "A.first", "A.first" and "B.other"; answers as the case says; tells who has heard what. */
function play(
  answer: (ids: number[]) => [method: string, code: number, data?: string, id?: number | string],
) {
  const heard: string[] = [];
  for (const [name, method] of [
    ['old', 'A.first'],
    ['new', 'A.first'],
    ['other', 'B.other'],
  ] as const) {
    bridge.callNative(method, (code, data) => heard.push(`${name} ${code} ${JSON.stringify(data)}`));
  }
  bridge.callCallback(...answer(bridge.calls.map(({ record }) => record._callId)));
  const isDropped = logEvent.mock.calls.length === 1 && warn.mock.calls.length === 1;
  return { heard, isDropped, open: bridge.callbacks.size };
}

const cases: [name: string, answer: Parameters<typeof play>[0], result: ReturnType<typeof play>][] = [
  [
    'the newer answer ends the older call, whose own was lost',
    ([, id]) => ['A.first', 0, encode({ a: '100%' }), id],
    { heard: ['new 0 {"a":"100%"}'], isDropped: false, open: 1 },
  ],
  [
    'the older answer leaves the newer call open',
    ([id]) => ['A.first', 1, '', String(id)],
    { heard: ['old 1 {}'], isDropped: false, open: 2 },
  ],
  [
    'an old host names no call: the newest is meant',
    () => ['A.first', 0],
    { heard: ['new 0 {}'], isDropped: false, open: 1 },
  ],
  [
    'an answer that nobody can read is a failure, since somebody waits for it',
    ([, id]) => ['A.first', 0, '%7B"half', id],
    { heard: ['new 1 {}'], isDropped: false, open: 1 },
  ],
  [
    'an answer under the name of another method is dropped',
    ([id]) => ['B.other', 0, '', id],
    { heard: [], isDropped: true, open: 3 },
  ],
  [
    'an answer that nobody waits for is dropped',
    () => ['C.none', 0],
    { heard: [], isDropped: true, open: 3 },
  ],
];

test.each(cases)('%s', (_name, answer, result) => {
  expect(play(answer)).toEqual(result);
});

test('an app that answers every call also answers the write of the event that tells of it: there is only one', () => {
  const answerWrite = () => bridge.callCallback('LocalStoragePlugin.setItem', 0);
  logEvent.mockImplementationOnce(answerWrite);
  answerWrite();
  expect(logEvent).toHaveBeenCalledOnce();
});

test('a method that throws ends its call as failed, and is reported once; a refused write is its caller to tell', () => {
  vi.useFakeTimers();
  const native = new NativeBridge('android');
  native._callNative = (method) => {
    throw new Error(`${method} is broken`);
  };
  const heard: unknown[] = [];
  const call = () => {
    native.callNative('Ads.init', (code, data) => heard.push([code, data]));
    native.callNative('Ads.hide');
    vi.runAllTimers();
  };
  expect(call).toThrow('Ads.init is broken');
  expect(call).toThrow('Ads.hide is broken');
  expect(call).not.toThrow();
  vi.useRealTimers();
  expect(heard).toEqual(Array(3).fill([1, {}]));
  expect(() => native.callNative('LocalStoragePlugin.setItem', {})).toThrow('setItem is broken');
});

test('tells the host whether options and an answer matter', () => {
  bridge.callNative('A.call', { pattern: 5 });
  bridge.callNative('A.call', () => {});
  const marks = bridge.calls.map(({ record: { _callId, ...rest } }) => rest);
  expect(marks).toEqual([
    { pattern: 5, _hasOptions: true, _hasCallback: false },
    { _hasOptions: false, _hasCallback: true },
  ]);
});

test('hands an event to the listener of its channel only', () => {
  const heard: [string, NativeData][] = [];
  bridge.nativeEventListeners.Phone = (event, data) => heard.push([event, data]);
  bridge.nativeEvent('Phone.back', '');
  bridge.nativeEvent('Phone.area', encode({ top: 5 }));
  bridge.nativeEvent('Other.back', '');
  expect(heard).toEqual([
    ['back', ''],
    ['area', { top: 5 }],
  ]);
});

test('logs neither tokens nor the stored save', () => {
  bridge.callCallback('Social.login', 0, encode({ userId: 7, account: { accessToken: 'opensesame' } }));
  bridge.callCallback('LocalStoragePlugin.initialize', 0, encode({ data: { coins: 'opensesame' } }));
  bridge.nativeEvent('Social.changed', encode({ user_sid: 'opensesame' }));
  const lines = log.mock.calls.flat().join('\n');
  expect(lines).toContain('"userId":7');
  expect(lines).toContain('LocalStoragePlugin.initialize - 0 - ');
  expect(lines).not.toContain('opensesame');
});
