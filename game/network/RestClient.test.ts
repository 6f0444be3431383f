import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as errors from '../core/errors';
import { vandrel } from '../vandrel';
import { RestClient, type RestOptions } from './RestClient';

/** What the page asked for, and how the server ends it. */
class Request {
  static last: Request | undefined;
  status = 0;
  responseText = '';
  method = '';
  address = '';
  onload?: () => void;
  open(method: string, address: string) {
    Object.assign(this, { method, address });
    Request.last = this;
  }
  setRequestHeader() {}
  send() {}
  end(status: number, responseText = '') {
    Object.assign(this, { status, responseText });
    this.onload!();
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  Request.last = undefined;
  vi.stubGlobal('XMLHttpRequest', Request);
  vi.stubGlobal('connector', { info: { source: 'android' }, WECHAT: 'wechat', config: { norest: false } });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(errors, 'throwAsync').mockImplementation(() => {});
  Object.assign(vandrel, { config: { restApiURL: 'http://game/rest' }, flags: { norest: false } });
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Every answer that reaches the caller. */
function ask(path = '/a', options?: RestOptions): unknown[] {
  const answers: unknown[] = [];
  const onSuccess = (answer: unknown) => answers.push(['success', answer]);
  const onFailure = (failure: object) => answers.push(['failure', failure]);
  RestClient.get(path, undefined, onSuccess, onFailure, options);
  return answers;
}

const addresses: [path: string, address: string, options?: RestOptions][] = [
  ['/users/7', 'http://game/rest/users/7'],
  ['https://other/x', 'https://other/x'],
  ['/api/proxy/x', '/api/proxy/x'],
  ['version.json', 'version.json', { fullPath: true }],
];
test.each(addresses)('%s is asked for at %s', (path, address, options) => {
  ask(path, options);
  expect(Request.last!.address).toBe(address);
});

const page = '<html>\n<body>';
const answers: [name: string, status: number, text: string, answer: [string, unknown]][] = [
  ['a record', 200, '{"a":1}', ['success', { a: 1 }]],
  ['nothing to say', 204, '', ['success', '']],
  [
    'a login page in its place',
    200,
    page,
    ['failure', { status: 200, responseText: page, errorMessage: '<html>' }],
  ],
  [
    'an error',
    500,
    ' broken \nat x',
    ['failure', { status: 500, responseText: ' broken \nat x', errorMessage: 'broken' }],
  ],
  ['no connection', 0, '', ['failure', { status: 0, responseText: '' }]],
];
test.each(answers)('the server answers: %s', (_name, status, text, answer) => {
  const received = ask();
  Request.last!.end(status, text);
  expect(received).toEqual([answer]);
});

test('a request that nobody ends is given up a second after its own time-out, and a late answer is not heard', () => {
  const received = ask();
  vi.advanceTimersByTime(10_999);
  expect(received).toEqual([]);
  vi.advanceTimersByTime(1);
  Request.last!.end(200, '{}');
  expect(received).toEqual([
    ['failure', expect.objectContaining({ status: -1, errorMessage: 'our timeout' })],
  ]);
});

test.each(['open', 'setRequestHeader'] as const)(
  'a request whose %s throws fails once, and tells no token',
  (step) => {
    vi.spyOn(Request.prototype, step).mockImplementation(() => {
      throw new SyntaxError('"secret" is not valid');
    });
    const received = ask();
    RestClient.sendRaw('POST', 'http://', '');
    vi.runAllTimers();
    expect(received).toEqual([['failure', { errorMessage: "Request can't be made: SyntaxError" }]]);
  },
);

test('without a server nothing is sent, unless the caller insists', () => {
  Object.assign(vandrel, { flags: { norest: true } });
  expect(ask('https://other/x')).toEqual([
    ['failure', { errorMessage: 'Rest is not available for this platform' }],
  ]);
  expect(Request.last).toBeUndefined();
  ask('/a', { ignoreNoRest: true });
  expect(Request.last).toBeDefined();
});
