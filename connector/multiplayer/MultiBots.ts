import { cutText } from '../../common/values';
import { connector } from '../core/connector';
import { type AnswerCallback, path, request, requestAnswer } from './server';

const MAX_NAME_LENGTH = 50;

/** Profiles of real players, which the game lends to its made-up opponents. */
export class MultiBots {
  constructor() {
    connector.player.on('changed', () => this.postProfile());
  }

  /** Answers a list of `{ id, name, avatar }`. Only the player's own `id` is the real one, by which they are left out. */
  get(amount: number, callback: AnswerCallback): void {
    requestAnswer('GET', path`/bots?amount=${amount}&user=${connector.player.id}`, {}, callback);
  }

  private postProfile(): void {
    const { id, name, avatar } = connector.player;
    if (name && avatar) request('POST', '/bots', { id, name: cutText(name, MAX_NAME_LENGTH), avatar });
  }
}
