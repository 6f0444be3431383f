import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { ErrorHandler, type RestartRequest } from './ErrorHandler';
import { HtmlRestartWindow, type RestartDialogOptions } from './HtmlRestartWindow';
import { PageSession } from './PageSession';
import { RestClient } from './RestClient';

const MINUTE_MS = 60_000;

/** What the player sees and what happens to the page, in its order. */
let seen: string[];
let dialog: RestartDialogOptions | undefined;
let sent: string[];

beforeEach(() => {
  vi.useFakeTimers();
  seen = [];
  sent = [];
  dialog = undefined;
  const stored = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => void stored.set(key, text),
    removeItem: (key: string) => void stored.delete(key),
  });
  vi.stubGlobal('navigator', { onLine: true, userAgent: 'test' });
  vi.stubGlobal('location', { href: 'http://game/' });
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.stubGlobal('connector', {
    ANDROID: 'android',
    info: { source: 'android' },
    platform: { locationReload: () => seen.push('reload'), getUserID: () => '7', callNative: () => {} },
  });
  vi.spyOn(HtmlRestartWindow, 'show').mockImplementation((options) => {
    dialog = options;
    seen.push(options.messages.titleFallback);
  });
  vi.spyOn(RestClient, 'sendRaw').mockImplementation((_method, _address, body) => void sent.push(body));
  vi.spyOn(console, 'log').mockImplementation(() => {});
  Object.assign(vandrel, { config: { debugMode: false, deployment: 'http://game' }, playSession: undefined });
  startPage();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** The page session is all that a reload leaves. */
function startPage(): void {
  Object.assign(ErrorHandler, { restartWindowShown: false, reloading: false, contextLost: false });
  PageSession.storageAvailable = undefined;
}

const NOTHING = "Couldn't load the game";
const OFFLINE = 'No internet connection';
const failed = (...statuses: number[]) => statuses.map((status) => ({ status }));

const requests: [name: string, request: RestartRequest, title: string, canRetry: boolean][] = [
  ['files without an answer', { errors: failed(520, 518, 0) }, OFFLINE, false],
  ['one missing file among them', { errors: failed(520, 404) }, NOTHING, false],
  ['no word about the reason', {}, OFFLINE, false],
  ['a reason that has no text', { cause: 'flood' }, 'Something went wrong', false],
  ['a third attempt', { errors: failed(500), retries: 2, onRetry() {} }, NOTHING, true],
  ['no more attempts', { errors: failed(500), retries: 3, onRetry() {} }, NOTHING, false],
];

test.each(requests)('a failed load: %s', (_name, request, title, canRetry) => {
  ErrorHandler.showRestartWindow(request);
  expect([seen, Boolean(dialog?.onRetry)]).toEqual([[title], canRetry]);
});

test('one dialog at a time: a failure that no retry can cure gets its own after the first', () => {
  const onRetry = vi.fn();
  ErrorHandler.showRestartWindow({ onRetry });
  ErrorHandler.showRestartWindow({ cause: 'server' });
  expect(seen).toEqual([OFFLINE]);
  dialog!.onRetry!();
  expect([seen, onRetry.mock.calls.length]).toEqual([[OFFLINE, NOTHING], 1]);
});

/** Each entry is a loss or a break on a new page, so many minutes after the one before. */
function happen(what: () => void, pauses: number[]): string[][] {
  return pauses.map((minutes) => {
    vi.advanceTimersByTime(minutes * MINUTE_MS);
    seen = [];
    startPage();
    what();
    vi.advanceTimersByTime(1000);
    return seen;
  });
}

test('a page whose frames break again and again stops reloading', () => {
  expect(happen(ErrorHandler.onFrameLoopBroken, [0, 1, 1, 11])).toEqual([
    ['reload'],
    ['reload'],
    [],
    ['reload'],
  ]);
});

test('without a memory of its reloads the page asks instead of reloading for ever', () => {
  vi.stubGlobal('sessionStorage', undefined);
  expect(happen(ErrorHandler.onFrameLoopBroken, [0, 0])).toEqual(Array(2).fill(['Something went wrong']));
});

test('graphics that fail under an open restart window get a dialog of their own', () => {
  ErrorHandler.showRestartWindow({ cause: 'server' });
  ErrorHandler.onContextLost();
  expect(seen).toEqual([NOTHING, 'Graphics problem']);
});

test('a lost graphics context: first a quick reload, then a countdown, then good advice', () => {
  const playSession = { logEventOnce() {}, get: () => 0, inc() {} };
  Object.assign(vandrel, { playSession, metrics: { logEvent() {}, sendEventsNow() {} } });
  const problem = 'Graphics problem';
  // The pause before the next loss is as long as the countdown.
  const pages = happen(ErrorHandler.onContextLost, [0, 1, 1, 1]);
  expect(pages).toEqual([['reload'], [problem, 'reload'], [problem, 'reload'], [problem]]);
  expect([dialog!.messages.descriptionFallback, dialog!.retryDelay]).toEqual([
    'Close your browser completely, then open the game again.',
    undefined,
  ]);
});

test("a phone that keeps its console to itself does not keep the hour's only report", () => {
  const error = new Error('broken\nin two lines');
  ErrorHandler.onError({ message: 'broken', filename: 'game.js', lineno: 1, colno: 2, error }, true);
  expect(sent).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(sent).toEqual([
    expect.stringMatching(/Source: android - .*Message: broken - URL: game.js - Line: 1/),
  ]);
  expect(sent[0]).not.toContain('\n');
});

test('a report fits into the log, and only marked errors are sent', () => {
  const report = (maySend: boolean) => {
    const error = Object.assign(new Error('x'), { stack: 'ы'.repeat(9000) });
    ErrorHandler.onError({ message: 'x', error }, maySend);
    vi.advanceTimersByTime(1000);
  };
  report(false);
  expect(sent).toEqual([]);
  report(true);
  const bytes = new TextEncoder().encode(sent[0]).length;
  expect(bytes).toBeGreaterThan(8180);
  expect(bytes).toBeLessThanOrEqual(8192);
});
