import { ConnectorRestClient } from '../ConnectorRestClient';
import { connector } from '../connector';

export const REMOTE_PREFIX = 'remoteconfig://';
const RETRY_MS = 1000;

export interface LoadConfigOptions {
  /** The number of this attempt. */
  attempt?: number;
  attempts?: number;
}

export function resolveRemote(address: string, base = ''): string {
  if (!address.startsWith(REMOTE_PREFIX)) return address;
  return `${base.replace(/\/$/, '')}/${address.slice(REMOTE_PREFIX.length)}`;
}

/** Fetches a JSON file of the remote configuration. Without one the call-back only hears if a server answered. */
export function loadConfig(
  address: string,
  callback: (content?: unknown, hasAnswered?: boolean) => void,
  { attempt = 1, attempts = 1 }: LoadConfigOptions = {},
): void {
  const resolved = resolveRemote(address, connector.config?.remoteConfigURL);
  ConnectorRestClient.load(resolved, (text, failure) => {
    const hasAnswered = !failure || Number(failure.status) > 0;
    if (text) {
      callback(parse(resolved, text), hasAnswered);
      return;
    }
    if (attempt >= attempts) {
      callback(undefined, hasAnswered);
      return;
    }
    const next = attempt + 1;
    console.log(`[connector] failed to load ${resolved}, retry ${next}/${attempts}`);
    setTimeout(() => loadConfig(address, callback, { attempt: next, attempts }), RETRY_MS);
  });
}

function parse(address: string, text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    console.error('failed to parse', address, error);
    return undefined;
  }
}
