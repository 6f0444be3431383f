import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import { connector } from '../core/connector';
import { type AnswerCallback, path, request, requestAnswer, type SuccessCallback } from './server';

/** Favours and gifts between friends: the server keeps a box of them for each player. */
export class MultiplayerRequests extends ConnectorEventEmitter<{
  'error:send': [error: string, type: number];
}> {
  /** The server answers nothing while the receiver still has the same request waiting. */
  send(senderId: string, toUserId: string, type: number, callback?: SuccessCallback): void {
    const fail = (error: string) => {
      this.trigger('error:send', error, type);
      callback?.(false);
    };
    request(
      'POST',
      path`/requests/${connector.config.projectId}/${senderId}`,
      { toUserId, type },
      (answer) => (answer ? callback?.(true) : fail('request_already_sent')),
      ({ status, errorMessage }) => fail(`api_error_${status}_${errorMessage}`),
    );
  }

  /** Answers the player's box: a list of `{ id, from, type }`. */
  get(callback?: AnswerCallback): void {
    requestAnswer('GET', path`/requests/${connector.config.projectId}/${connector.player.id}`, {}, callback);
  }

  delete(id: string | number, callback?: SuccessCallback): void {
    requestAnswer('DELETE', path`/requests/${id}`, {}, (answer) => callback?.(Boolean(answer)));
  }
}
