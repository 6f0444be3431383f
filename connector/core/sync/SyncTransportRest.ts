import { ConnectorRestClient } from '../ConnectorRestClient';
import { connector } from '../connector';
import { CODE_FAILED, CODE_SUCCEED } from '../constants';
import { isRecord } from '../utils/values';
import {
  type CheckBody,
  type CheckReply,
  type OnError,
  SESSION_EXPIRED,
  type SendCallback,
  SyncTransport,
} from './SyncTransport';
import type { Snapshot } from './syncTypes';

const NOT_SAVED = 0;

/** Talks to the maker's sync server. */
export class SyncTransportRest extends SyncTransport {
  static isAppropriate(): boolean {
    return true;
  }

  sendFor(user: string, session: string, snapshot: Snapshot, callback: SendCallback): void {
    const onReply = (reply: unknown) => {
      const error = reply === NOT_SAVED || (isRecord(reply) && reply.error);
      if (error === SESSION_EXPIRED) callback('sessionExpired');
      else callback(error ? CODE_FAILED : CODE_SUCCEED);
    };
    const body = { ...snapshot, syncout: true };
    const onError = orExpired(onReply, () => callback(CODE_FAILED));
    this.post('sync', body, onReply, onError, { user, session });
  }

  protected _send(payload: Snapshot, onSuccess: (reply?: unknown) => void, onError: OnError): void {
    const { header } = this.synchronizer.adapters;
    const body = header?.getInfo ? { ...payload, header: header.getInfo() } : payload;
    const onReply = (reply: unknown) => {
      if (reply === NOT_SAVED) onError('error saving object');
      else onSuccess(reply);
    };
    this.post('sync', body, onReply, orExpired(onReply, onError));
  }

  protected _checkSession(body: CheckBody, onSuccess: (reply: CheckReply) => void, onError: OnError): void {
    this.post(
      'newsync',
      body,
      (reply) => {
        const answer = readReply(reply);
        // Anything else with a good status comes from some box on the way, and must not count as "in step".
        if (answer) onSuccess(answer);
        else onError('no session reply');
      },
      onError,
    );
  }

  private post(
    path: string,
    body: object,
    onSuccess: (reply: unknown) => void,
    onError: OnError,
    { user = String(connector.platform.getUserID()), session = this.synchronizer.session } = {},
  ): void {
    const { syncApiURL } = connector.config;
    if (!syncApiURL) {
      onError('syncApiURL not specified');
      return;
    }
    const address = [syncApiURL, path, encodeURIComponent(user), encodeURIComponent(session)].join('/');
    ConnectorRestClient.post(address, body, onSuccess, onError, { fullPath: true });
  }
}

/** The end of a session is an answer, whichever status it has: a failure would be sent again for ever. */
function orExpired(onReply: (reply: unknown) => void, onError: OnError): OnError {
  return (failure) => {
    const text = isRecord(failure) ? String(failure.responseText) : '';
    if (/"error"\s*:\s*99\b/.test(text)) onReply({ error: SESSION_EXPIRED });
    else onError(failure);
  };
}

/** Older servers say "key" and "sync". */
function readReply(reply: unknown): CheckReply | undefined {
  if (!isRecord(reply) || reply.error) return undefined;
  const session = reply.session || reply.key;
  const snapshot = reply.snapshot ?? reply.sync ?? undefined;
  if (snapshot !== undefined && !isRecord(snapshot)) return undefined;
  return { session: session ? String(session) : undefined, snapshot };
}
