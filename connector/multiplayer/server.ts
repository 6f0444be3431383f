import { ConnectorRestClient, type Method, type RestFailure } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';

/** The answer is outside input, which the game checks. Undefined when the request has failed. */
export type AnswerCallback = (answer?: unknown) => void;
export type SuccessCallback = (isSucceeded: boolean) => void;

/** Tag of a path: what is put into it is URL-encoded, so no id can lead to another route. */
export function path(pieces: TemplateStringsArray, ...parts: (string | number | undefined)[]): string {
  return pieces.reduce((text, piece, index) => text + encodeURIComponent(String(parts[index - 1])) + piece);
}

/** One request to the multiplayer server. */
export function request(
  method: Method,
  address: string,
  body: object = {},
  onSuccess?: (answer: unknown) => void,
  onFailure?: (failure: RestFailure) => void,
): void {
  const { multiApiURL } = connector.config;
  if (!multiApiURL) onFailure?.({ errorMessage: 'multiApiURL not specified' });
  else
    ConnectorRestClient.send(method, multiApiURL + address, body, onSuccess, onFailure, { fullPath: true });
}

export function requestAnswer(
  method: Method,
  address: string,
  body: object,
  callback?: AnswerCallback,
): void {
  request(method, address, body, callback, () => callback?.());
}

export function requestSuccess(
  method: Method,
  address: string,
  body: object,
  callback?: SuccessCallback,
): void {
  request(
    method,
    address,
    body,
    () => callback?.(true),
    () => callback?.(false),
  );
}
