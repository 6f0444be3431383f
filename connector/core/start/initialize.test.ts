/*
 * Drives `initialize` through a faked page, file server and clock, and watches when
 * `connector._initialize` is called and with which config. `openPage` must come before
 * `initialize`, and `serveFiles` too wherever a file may be requested. The timed tests pin down
 * the retries and the moment of giving up; the others pin down which source of a start value wins.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorRestClient } from '../ConnectorRestClient';
import { connector } from '../connector';
import { initialize } from './initialize';

/**
 * The page's own address disagrees with the script's attributes on purpose. `hybrid` is expected
 * to be taken from it, `source` only where the script gives none, and the server addresses not at
 * all.
 */
const PAGE = 'https://game/?hybrid=true&source=ios&payApiURL=https://thief&syncApiURL=https://thief';
const ATTRIBUTES = {
  'data-project-id': 'quillery',
  'data-source': 'android',
  'data-pay-api-url': 'https://pay/quillery',
  'data-metrics-api-url': 'https://metrics/quillery',
  'data-remote-config-url': 'https://files',
};

let onStart: ReturnType<typeof vi.fn<() => void>>;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  onStart = vi.fn<() => void>();
  // `connector` is shared by all tests, so the config and info left by the previous one are
  // cleared here.
  Object.assign(connector, { version: '1', _initialize: onStart, config: undefined, info: {} });
  vi.stubGlobal('navigator', { onLine: true });
  vi.stubGlobal('CONNECTOR_CONFIG', { remote: 'remoteconfig://quillery/config.json', title: 'built in' });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function openPage(attributes: Record<string, string> = ATTRIBUTES, query = ''): void {
  const script = {
    src: `https://game/connector.js${query}`,
    // Null for an absent attribute, as in the DOM.
    getAttribute: (name: string) => attributes[name] ?? null,
  };
  vi.stubGlobal('location', new URL(PAGE));
  vi.stubGlobal('document', { body: {}, currentScript: script, querySelectorAll: () => [] });
}

/** Answers arrive after 100 ms; `answer` decides for each attempt. Without a text it is the HTTP status of a failure. */
function serveFiles(answer: (attempt: number) => string | number, delayMs = 100): string[] {
  const asked: string[] = [];
  vi.spyOn(ConnectorRestClient, 'load').mockImplementation((address, callback) => {
    // `push` returns the new length, so the first request is attempt 1. The answer is fixed when
    // the request is made and only delivered later.
    const given = answer(asked.push(address));
    setTimeout(() => {
      if (typeof given === 'string') callback(given);
      else callback(undefined, { status: given, responseText: '' });
    }, delayMs);
  });
  return asked;
}

test('a fetched file replaces the built-in table, and the page wins over both', () => {
  openPage();
  const asked = serveFiles((attempt) =>
    attempt === 2 ? '{"terms":{},"source":"ios","appVersion":"3","multiApiURL":"https://multi"}' : 0,
  );
  initialize();
  // The first attempt fails at 100 ms, the second is sent 500 ms later and answered after another
  // 100 ms: 700 in all.
  vi.advanceTimersByTime(699);
  expect(onStart).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onStart).toHaveBeenCalledOnce();
  expect(asked).toEqual(Array(2).fill('https://files/quillery/config.json'));
  expect(connector.config).toMatchObject({ source: 'android', terms: {}, norest: false });
  // `title` stood only in the built-in table and is gone. `appVersion` and `multiApiURL` stood in
  // the file, but they are start values, which the page alone may set, and this page gives
  // neither.
  const { title, appVersion, multiApiURL } = connector.config;
  expect([title, appVersion, multiApiURL]).toEqual([undefined, undefined, undefined]);
});

test.each([
  ['the server fails', () => 500, 15_000],
  ['the file is damaged', () => '{"terms":', 15_000],
  ['something else answers', () => '[]', 15_000],
])('starts with the built-in table when %s', (_name, answer, ms) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  openPage();
  serveFiles(answer);
  initialize();
  // The lower limit is exact, the upper one loose: the start may come at any time in the following
  // minute, but only once.
  vi.advanceTimersByTime(ms - 1);
  expect(onStart).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(onStart).toHaveBeenCalledOnce();
  expect(connector.config.title).toBe('built in');
});

test.each([
  ['no request gets through', 100],
  ['nothing comes back', 10_000],
])('a phone that is cut off does not wait for so long: %s', (_name, delayMs) => {
  openPage();
  serveFiles(() => 0, delayMs);
  initialize();
  // Both rows must give up at 5000 ms. In the second the first answer is due only at 10,000 ms, so
  // giving up cannot depend on an answer arriving.
  vi.advanceTimersByTime(4999);
  expect(onStart).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onStart).toHaveBeenCalledOnce();
});

test('an offline device starts at once', () => {
  openPage();
  // Replaces the online `navigator` from `beforeEach`, and so must precede `initialize`.
  vi.stubGlobal('navigator', { onLine: false });
  const asked = serveFiles(() => 0);
  initialize();
  expect(onStart).toHaveBeenCalledOnce();
  expect(asked).toEqual([]);
});

/**
 * Every row ends up with requests switched off, by `norest` or by the `youtube` source, so the
 * config can be read straight after `initialize` without a file server. In the last row the studio
 * and project ids are joined as `pen_quillery`.
 */
const parameters: [name: string, attributes: Record<string, string>, query: string, config: object][] = [
  [
    'the address of the script wins, even when it says nothing',
    ATTRIBUTES,
    '?metricsApiURL=https://own&payApiURL=&norest=true',
    { metricsApiURL: 'https://own', payApiURL: '', norest: true },
  ],
  [
    'only "true" is true',
    { ...ATTRIBUTES, 'data-norest': 'true', 'data-payments-disabled': '1' },
    '',
    { paymentsDisabled: false },
  ],
  ['a portal without requests', { ...ATTRIBUTES, 'data-source': 'youtube' }, '', { norest: true }],
  [
    'servers of the maker stand in for those that are missing',
    { 'data-project-id': 'quillery', 'data-source': 'youtube', 'data-studio-id': 'pen' },
    '',
    { payApiURL: 'https://pay.vandrel.example/pen_quillery' },
  ],
];

test.each(parameters)('reads the start parameters: %s', (_name, attributes, query, config) => {
  openPage(attributes, query);
  initialize();
  expect(connector.config).toMatchObject({ ...config, projectId: 'quillery', hybrid: true });
});

test('a link cannot lead tokens and purchases to another server', () => {
  openPage({ 'data-project-id': 'quillery', 'data-norest': 'true' });
  const { currentScript } = document as unknown as { currentScript: { src: string } };
  currentScript.src = '';
  initialize();
  // Shows that the link's parameters were read at all; otherwise the next check would pass for the
  // wrong reason.
  expect(connector.config.source).toBe('ios');
  // Searching the serialized config covers nested values and server settings that the test does
  // not name.
  expect(JSON.stringify(connector.config)).not.toContain('thief');
});

test('does not start for nobody knows which game', () => {
  openPage({});
  expect(initialize).toThrow('projectId not specified');
  expect(onStart).not.toHaveBeenCalled();
});
