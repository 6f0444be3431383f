import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../connector';
import { WebViewLocalStorage } from './WebViewLocalStorage';

type Answer = [code: unknown, data: unknown];

/** Answers the questions for the whole store in turn, and remembers every call. */
function createHost(answers: Answer[]) {
  const calls: string[] = [];
  const callNative = (method: string, options?: unknown) => {
    calls.push(method.replace('LocalStoragePlugin.', ''));
    if (typeof options === 'function') options(...(answers.shift() ?? [1, {}]));
  };
  Object.assign(connector, { platform: { callNative } });
  return calls;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a failed read is no new player: it is asked again, and nothing is written meanwhile', () => {
  const calls = createHost([
    [1, { data: {} }],
    [0, { data: 'half of a rec' }],
    [0, 'nonsense'],
    [0, { data: { id: '"old player"' } }],
  ]);
  const storage = new WebViewLocalStorage();
  const done = vi.fn();
  storage.initialize(done);
  storage.setItem('id', '"new player"');
  storage.removeItem('id');
  storage.clearData('');
  expect(done).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(done).toHaveBeenCalledOnce();
  expect(storage.getItem('id')).toBe('"old player"');
  expect(calls).toEqual(['initialize', 'initialize', 'initialize', 'initialize']);
});

test.each([
  ['an empty record', { data: {} }],
  ['no record', {}],
  ['null', { data: null }],
])('an empty store is a new player, whose records go to the host: %s', (_name, answer) => {
  const calls = createHost([[0, answer]]);
  const storage = new WebViewLocalStorage();
  storage.initialize(() => {});
  storage.setItem('pc_id', '1');
  storage.setItem('id', '2');
  expect(storage.getData('pc_')).toEqual({ pc_id: '1' });
  storage.removeItem('id');
  expect(calls).toEqual(['initialize', 'setItem', 'setItem', 'removeItem']);
});
