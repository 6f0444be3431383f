/*
 * Checks which errors reach the game and which of them are marked for sending. A bare event target
 * stands in for the window and notes the mark of each error passed on, while a fake clock moves
 * the hour along.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorErrorHandler } from './ConnectorErrorHandler';
import { connector } from './connector';

const logEvent = vi.fn();
let heard: boolean[];

beforeEach(() => {
  vi.useFakeTimers({ now: 1e12 });
  heard = [];
  const page = new EventTarget();
  page.addEventListener('connector:globalError', (event) =>
    heard.push((event as CustomEvent<{ needSend: boolean }>).detail.needSend),
  );
  vi.stubGlobal('window', page);
  logEvent.mockClear();
  Object.assign(connector, { _metrics: { logEvent }, info: { source: 'android' } });
  // The time of the last mark lives in the shared handler and would carry over from test to test.
  ConnectorErrorHandler.lastSend = 0;
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const fail = (event: Partial<ErrorEvent> = {}) =>
  ConnectorErrorHandler.onError({ message: 'broken', lineno: 5, colno: 1, ...event } as ErrorEvent);

test('marks one error an hour and tells the game of all', () => {
  fail();
  vi.advanceTimersByTime(60_000);
  fail();
  vi.advanceTimersByTime(3600_000);
  fail();
  // The errors come at 0, 1 and 61 minutes: the second is within the hour of the first, the third
  // is past it.
  expect(heard).toEqual([true, false, true]);
  expect(logEvent).toHaveBeenCalledTimes(2);
});

const nowhere = { lineno: 0, colno: 0 };

test.each([
  ['of a browser extension', 'android', { filename: 'safari-extension://a' }, 0],
  ['without a place, on a portal full of foreign scripts', 'ok', nowhere, 0],
  ['without a place, elsewhere', 'android', nowhere, 1],
])('an error %s', (_name, source, event, reports) => {
  Object.assign(connector, { info: { source } });
  fail(event);
  expect(heard).toHaveLength(reports);
});
