import { connector } from './connector';
import { SOURCES } from './constants';
import { throwAsync } from './utils/throwAsync';

const DEFAULT_TIMEOUT_MS = 10000;
const WECHAT_TIMEOUT_MS = 20000;
/** How long the page may be late with its own time-out before the request counts as lost. */
const GUARD_MS = 1000;
const GUARD_STATUS = -1;
const MAX_LOGGED_CHARS = 200;

export const METHODS = { GET: 'GET', POST: 'POST', DELETE: 'DELETE' } as const;
export type Method = keyof typeof METHODS;

export interface RestOptions {
  /** Milliseconds. */
  timeout?: number;
  /** The path is a complete address. */
  fullPath?: boolean;
  /** Hands the answer's text on as it is. */
  raw?: boolean;
  /** The Cache-Control header; "default" sends none. */
  cache?: string;
  queryParams?: Record<string, string | number | boolean>;
  authorization?: string;
}

export interface RestFailure {
  /** 0 when no answer came, -1 when not even the page's own time-out did. Absent when nothing was sent. */
  status?: number;
  responseText?: string;
  errorMessage: string;
}

/** The answer is outside input: the parsed JSON, the empty text, or the text itself with `raw`. */
export type RestSuccessCallback = (answer: unknown) => void;
export type RestFailureCallback = (failure: RestFailure) => void;

declare global {
  /** Set by one of the portals: its token signs every request. */
  var devvit: { token?: string } | undefined;
}

type RequestFunction = (
  path: string,
  body?: object,
  onSuccess?: RestSuccessCallback,
  onFailure?: RestFailureCallback,
  options?: RestOptions,
) => void;

const createRequest =
  (method: Method): RequestFunction =>
  (...args) =>
    send(method, ...args);

/** One JSON request. Exactly one of the call-backs runs, once. */
function send(
  method: Method,
  path: string,
  body: object = {},
  onSuccess?: RestSuccessCallback,
  onFailure?: RestFailureCallback,
  options: RestOptions = {},
): void {
  if (connector.config?.norest) {
    onFailure?.({ errorMessage: 'Rest is disabled' });
    return;
  }
  const address = findAddress(path, options);
  if (address === undefined) {
    onFailure?.({ errorMessage: 'payApiURL not specified' });
    return;
  }
  const { timeout = getDefaultTimeout() } = options;
  const request = new XMLHttpRequest();
  let bodyText: string;
  try {
    request.open(method, address + formatQuery(options), true);
    request.timeout = timeout;
    setHeaders(request, method, options);
    bodyText = JSON.stringify(body);
  } catch (error) {
    // Only the error's name: its message quotes the token that is no valid header.
    fail({ errorMessage: `Request can't be made: ${(error as Error).name}` });
    return;
  }

  let isOver = false;
  function finish(status: number, text: string): void {
    if (isOver) return;
    isOver = true;
    clearTimeout(guard);
    if (status >= 200 && status < 300) succeed(status, text);
    else fail({ status, responseText: text, errorMessage: text.replace(/\s+/g, ' ').trim() });
  }
  function succeed(status: number, text: string): void {
    if (!onSuccess) return;
    let answer: unknown = text;
    if (!options.raw && text) {
      try {
        answer = JSON.parse(text);
      } catch (error) {
        // Half of a save is no JSON either, so the report tells only the answer's size.
        const problem = coverIds(`path - ${path}, message - ${(error as Error).message}`);
        const errorMessage = `parse json error: ${problem}, response - ${text.length} chars`;
        throwAsync(errorMessage);
        // Whoever asked must not wait for ever, though the server meant well.
        onFailure?.({ status, responseText: text, errorMessage });
        return;
      }
    }
    onSuccess(answer);
  }
  function fail(failure: RestFailure): void {
    const { status, errorMessage } = failure;
    const shownMessage = coverIds(errorMessage.slice(0, MAX_LOGGED_CHARS));
    console.log('XMLHttpRequest FAILED', method, status, shownMessage, coverIds(address!));
    onFailure?.(failure);
  }

  request.onload = () => finish(request.status, request.responseText);
  request.onerror = request.ontimeout = request.onabort = () => finish(0, '');
  const guard = setTimeout(() => finish(GUARD_STATUS, 'our timeout'), timeout + GUARD_MS);
  request.send(bodyText);
}

/** Logs travel with error reports, and a user id with its session opens the save: words with digits are covered. */
function coverIds(text: string): string {
  return text.replace(/[\w%.~-]+/g, (word) => (/\d/.test(word) ? '***' : word));
}

function findAddress(path: string, options: RestOptions): string | undefined {
  if (options.fullPath || /^(http|\/\.proxy\/|\/api\/proxy)/.test(path)) return path;
  const base = connector.config?.payApiURL;
  return base ? base + path : undefined;
}

function formatQuery(options: RestOptions): string {
  const query = Object.entries(options.queryParams ?? {}).map(
    ([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  );
  return query.length ? `?${query.join('&')}` : '';
}

function setHeaders(request: XMLHttpRequest, method: Method, options: RestOptions): void {
  if (method !== 'GET') request.setRequestHeader('Content-Type', 'application/json');
  const portalToken = globalThis.devvit?.token;
  if (portalToken) request.setRequestHeader('authorization', `Bearer ${portalToken}`);
  else if (options.authorization) request.setRequestHeader('authorization', options.authorization);
  else if (options.cache !== 'default') {
    request.setRequestHeader('Cache-Control', options.cache ?? 'no-cache');
  }
}

/** The text behind a full address, cached as the page likes. */
function load(
  address: string,
  callback: (text?: string, failure?: { status?: number; responseText: string }) => void,
): void {
  send(
    'GET',
    address,
    {},
    (text) => callback(text as string),
    ({ status, errorMessage }) => callback(undefined, { status, responseText: errorMessage }),
    { fullPath: true, raw: true, cache: 'default' },
  );
}

function isLocalhost(): boolean {
  const { hostname } = location;
  if (!hostname || connector.info.isNative) return false;
  return hostname === 'localhost' || hostname === '127.0.0.1' || hostname.startsWith('192.168.');
}

function getDefaultTimeout(): number {
  return connector.info.source === SOURCES.WECHAT ? WECHAT_TIMEOUT_MS : DEFAULT_TIMEOUT_MS;
}

/** Relative paths belong to the payments server; every other service gives a full address. */
export const ConnectorRestClient = {
  METHODS,
  get: createRequest('GET'),
  post: createRequest('POST'),
  delete: createRequest('DELETE'),
  send,
  load,
  isLocalhost,
  getDefaultTimeout,
};
