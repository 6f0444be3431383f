/*
 * Checks the REST client against a request object that the tests answer by hand. The client makes
 * its own request, so each test reaches it through `FakeRequest.last`, plays an outcome on it and
 * compares what the call-backs received. Fake timers drive the client's guard and the errors that
 * it throws later.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorRestClient, type RestOptions } from './ConnectorRestClient';
import { connector } from './connector';

/** The page's request, played by hand. */
class FakeRequest {
  static last: FakeRequest;
  status = 0;
  responseText = '';
  timeout = 0;
  address = '';
  readonly headers: Record<string, string> = {};
  onload?: () => void;
  onerror?: () => void;
  ontimeout?: () => void;
  onabort?: () => void;

  constructor() {
    FakeRequest.last = this;
  }

  open(_method: string, address: string): void {
    this.address = address;
  }

  setRequestHeader(name: string, value: string): void {
    this.headers[name] = value;
  }

  /**
   * Nothing is answered by itself, so a test can also leave the request silent.
   */
  send(): void {}

  /**
   * The status and the text are set first, since the client reads them inside `onload`.
   */
  answer(status: number, text: string): void {
    this.status = status;
    this.responseText = text;
    this.onload!();
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('XMLHttpRequest', FakeRequest);
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // The source matters for the time: android has the default time-out of 10 seconds, on which the
  // table below counts.
  Object.assign(connector, { config: { payApiURL: 'https://pay/quillery' }, info: { source: 'android' } });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * The list is returned at once and fills as answers come, so a test can see a second answer too.
 */
function get(options?: RestOptions) {
  const answers: unknown[] = [];
  ConnectorRestClient.get(
    '/country',
    {},
    (answer) => answers.push(['success', answer]),
    ({ status, errorMessage }) => answers.push(['failure', status, errorMessage]),
    options,
  );
  return answers;
}

type Play = (request: FakeRequest) => void;

/**
 * The client's guard fires one second after the time-out: 10,000 + 1,000 = 11,000 ms by default,
 * and 2,000 + 1,000 = 3,000 ms for the shorter one. Refusals have their runs of white space drawn
 * together, so "not  found\n" arrives as "not found".
 */
const answers: [name: string, play: Play, answer: unknown[], options?: RestOptions][] = [
  ['JSON', (request) => request.answer(200, '{"a":1}'), ['success', { a: 1 }]],
  ['an empty answer', (request) => request.answer(204, ''), ['success', '']],
  ['raw text', (request) => request.answer(200, '{a'), ['success', '{a'], { raw: true }],
  ['a refusal', (request) => request.answer(404, 'not  found\n'), ['failure', 404, 'not found']],
  ['no network', (request) => request.onerror!(), ['failure', 0, '']],
  ['the time-out of the page', (request) => request.ontimeout!(), ['failure', 0, '']],
  ['a page that forgets its time-out', () => vi.advanceTimersByTime(11_000), ['failure', -1, 'our timeout']],
  [
    'a shorter time-out',
    () => vi.advanceTimersByTime(3000),
    ['failure', -1, 'our timeout'],
    { timeout: 2000 },
  ],
];

test.each(answers)('answers once: %s', (_name, play, answer, options) => {
  const heard = get(options);
  const request = FakeRequest.last;
  play(request);
  // An abort, a good answer and a minute of waiting each try to end the request again; the list
  // must still hold only the first answer.
  request.onabort!();
  request.answer(200, '{}');
  vi.advanceTimersByTime(60_000);
  expect(heard).toEqual([answer]);
});

test('a good answer that is no JSON is reported and fails the call', () => {
  const heard = get();
  FakeRequest.last.answer(200, '<html>');
  expect(heard).toEqual([['failure', 200, expect.stringContaining('parse json error: path - /country')]]);
  // The report is thrown from a timer and surfaces only when the timers run. It gives the size of
  // "<html>", 6 characters, and not the text.
  expect(() => vi.runAllTimers()).toThrow('response - 6 chars');
});

test('neither log nor error report holds an id, a session or half of a save', () => {
  const log = vi.spyOn(console, 'log');
  const address = 'https://sync/newsync/__815/4f-7a';
  ConnectorRestClient.post(address, {}, () => {});
  FakeRequest.last.answer(404, 'Cannot POST /newsync/__815/4f-7a');
  // The first two values logged, a fixed text and the method, are left out. In the address "__815"
  // and "4f-7a" hold digits and are covered, while "newsync" stays readable.
  expect(log.mock.lastCall?.slice(2)).toEqual([
    404,
    'Cannot POST /newsync/***/***',
    'https://sync/newsync/***/***',
  ]);
  ConnectorRestClient.post(address, {}, () => {});
  // The text breaks off as a cut save would. An engine may quote part of it in its parse error, so
  // the message must be covered as well as the path.
  FakeRequest.last.answer(200, '{"session":"4f-7a","coins":815 4f-7a');
  let report = '';
  try {
    vi.runAllTimers();
  } catch (error) {
    report = String(error);
  }
  expect(report).toContain('path - https://sync/newsync/***/***');
  expect(report).not.toMatch(/815|4f-7a/);
});

/**
 * Complete addresses are used as they are, and only relative ones get the base in front. In the
 * last row the blank, "&" and "=" of the value are escaped, so `c` does not become a parameter of
 * its own.
 */
const addresses: [name: string, path: string, options: RestOptions, address: string][] = [
  ['a relative path goes to the payments server', '/country', {}, 'https://pay/quillery/country'],
  ['a complete one stays', 'https://sync/a', {}, 'https://sync/a'],
  ['so does one that is called complete', '/sync/a', { fullPath: true }, '/sync/a'],
  [
    'values cannot add parameters',
    '/a',
    { fullPath: true, queryParams: { b: 'x y&c=1' } },
    '/a?b=x%20y%26c%3D1',
  ],
];

// No answer is played: the address is known as soon as the request is opened.
test.each(addresses)('%s', (_name, path, options, address) => {
  ConnectorRestClient.post(path, {}, undefined, undefined, options);
  expect(FakeRequest.last.address).toBe(address);
});

test.each([
  ['payApiURL not specified', { payApiURL: '' }],
  ['Rest is disabled', { payApiURL: 'https://pay', norest: true }],
])('sends nothing: %s', (errorMessage, config) => {
  Object.assign(connector, { config });
  // These failures come within the call, before a request is made, and so carry no status.
  expect(get()).toEqual([['failure', undefined, errorMessage]]);
});

test.each(['open', 'setRequestHeader'] as const)(
  'a request whose %s throws fails once, and tells no token',
  (step) => {
    // Put on the prototype, because the client creates the request only later, inside the call.
    vi.spyOn(FakeRequest.prototype, step).mockImplementation(() => {
      throw new SyntaxError('"secret" is not valid');
    });
    const answers = get();
    // Running the timers shows that no guard is left behind to fail the call a second time.
    vi.runAllTimers();
    expect(answers).toEqual([['failure', undefined, "Request can't be made: SyntaxError"]]);
  },
);
