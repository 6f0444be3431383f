import { throwAsync } from '../core/errors';
import { vandrel } from '../vandrel';
import { maskSecrets } from './maskSecrets';

const METHODS = { GET: 'GET', POST: 'POST', DELETE: 'DELETE' } as const;
export type Method = keyof typeof METHODS;

const DEFAULT_TIMEOUT_MS = 10000;
/** The web client's own time-out does not always fire; ours comes this much later. */
const GUARD_MS = 1000;

export interface RestOptions {
  timeout?: number;
  /** The path is a whole address. */
  fullPath?: boolean;
  /** Send even when the game's server is switched off. */
  ignoreNoRest?: boolean;
  /** Hands the answer's text on as it is. */
  raw?: boolean;
  authorization?: string;
}

/** `status` is the HTTP status, 0 when no answer came, -1 at our own time-out; absent when nothing was sent. */
export interface RestFailure {
  status?: number;
  responseText?: string;
  errorMessage?: string;
}

// biome-ignore lint/suspicious/noExplicitAny: the caller knows the form of its server's answer
type OnSuccess = (answer: any) => void;
type OnFailure = (failure: RestFailure) => void;
type Shorthand = (
  path: string,
  data?: object,
  onSuccess?: OnSuccess,
  onFailure?: OnFailure,
  options?: RestOptions,
) => void;

const shorthand =
  (method: Method): Shorthand =>
  (...args) =>
    RestClient.send(method, ...args);

/** JSON requests to the game's server. Nothing here throws: every failure reaches the caller's call-back, once. */
export const RestClient = {
  METHODS,

  get: shorthand('GET'),
  post: shorthand('POST'),
  delete: shorthand('DELETE'),

  getDefaultTimeout(): number {
    return connector.info.source === connector.WECHAT ? 2 * DEFAULT_TIMEOUT_MS : DEFAULT_TIMEOUT_MS;
  },

  send(
    method: Method,
    path: string,
    data: object = {},
    onSuccess?: OnSuccess,
    onFailure?: OnFailure,
    options: RestOptions = {},
  ): void {
    const refusal = options.ignoreNoRest ? undefined : refuse(path);
    if (refusal) {
      onFailure?.({ errorMessage: refusal });
      return;
    }
    const address = isWhole(path) || options.fullPath ? path : vandrel.config.restApiURL + path;
    const timeout = options.timeout ?? RestClient.getDefaultTimeout();
    const request = new XMLHttpRequest();
    let isOpen = true;
    const guard = setTimeout(
      () => end({ status: -1, responseText: 'our timeout', errorMessage: 'our timeout' }),
      timeout + GUARD_MS,
    );

    function end(outcome: RestFailure): void {
      if (!isOpen) return;
      isOpen = false;
      clearTimeout(guard);
      const { status = 0, responseText = '' } = outcome;
      if (status < 200 || status > 299) {
        console.log(
          'XMLHttpRequest FAILED',
          method,
          status,
          maskSecrets(`${outcome.errorMessage} ${address}`),
        );
        onFailure?.(outcome);
        return;
      }
      if (!onSuccess) return;
      let answer: unknown = responseText;
      try {
        if (responseText && !options.raw) answer = JSON.parse(responseText);
      } catch (error) {
        const reason = (error as Error).message;
        throwAsync(`parse json error path - ${path} error - ${reason} text - ${responseText}`);
        onFailure?.(outcome);
        return;
      }
      onSuccess(answer);
    }

    const answered = () => end(readOutcome(request));
    request.onload = request.onerror = request.ontimeout = request.onabort = answered;
    let body: string;
    try {
      request.open(method, address, true);
      request.timeout = timeout;
      setHeaders(request, options);
      body = JSON.stringify(data);
    } catch (error) {
      // Only the error's name: its message quotes the token that is no valid header.
      end({ errorMessage: `Request can't be made: ${(error as Error).name}` });
      return;
    }
    request.send(body);
  },

  /** Sends a body as it is and awaits no answer. */
  sendRaw(method: Method, address: string, body: string): void {
    // Without a server in the deployment, it would go to wherever the page came from.
    if (!isWhole(address)) return;
    const request = new XMLHttpRequest();
    try {
      request.open(method, address, true);
      request.timeout = RestClient.getDefaultTimeout();
      const authorization = findPortalAuthorization();
      if (authorization) request.setRequestHeader('authorization', authorization);
      request.send(body);
    } catch (error) {
      console.log('XMLHttpRequest FAILED', method, (error as Error).name, maskSecrets(address));
    }
  },

  standsWeb(path = ''): string {
    return vandrel.config.deployment + path;
  },

  standsRest(path = ''): string {
    return `${vandrel.config.deployment}/${vandrel.config.name}-rest${path}`;
  },
};

/** One of the portals signs every request with a token of its page. */
function findPortalAuthorization(): string | undefined {
  const token = globalThis.devvit?.token;
  return token && `Bearer ${token}`;
}

function setHeaders(request: XMLHttpRequest, options: RestOptions): void {
  request.setRequestHeader('Content-Type', 'application/json');
  const { config, debugCountry } = vandrel;
  if (config.debugMode && debugCountry) request.setRequestHeader('X-Debug-Country', debugCountry);
  const authorization = findPortalAuthorization() || options.authorization;
  if (authorization) request.setRequestHeader('authorization', authorization);
  else request.setRequestHeader('Cache-Control', 'no-cache');
}

function isWhole(path: string): boolean {
  return path.startsWith('http') || path.startsWith('/.proxy/') || path.startsWith('/api/proxy');
}

function refuse(path: string): string | undefined {
  if (!isWhole(path) && !vandrel.config.restApiURL) return 'The deployment names no server';
  if (vandrel.flags) return vandrel.flags.norest ? 'Rest is not available for this platform' : undefined;
  return connector.config.norest && !path.startsWith('http') ? 'Rest is not running' : undefined;
}

function readOutcome({ status, responseText }: XMLHttpRequest): RestFailure {
  const outcome: RestFailure = { status, responseText };
  if (responseText) outcome.errorMessage = responseText.split('\n')[0]!.trim();
  return outcome;
}
