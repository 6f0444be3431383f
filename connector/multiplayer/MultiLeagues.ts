import { connector } from '../core/connector';
import { type AnswerCallback, path, requestAnswer, requestSuccess, type SuccessCallback } from './server';

/** How the names of the game's own avatar pictures begin. */
const BUILT_IN_AVATAR = '#avatars';

/** Tables of players by their rating. */
export class MultiLeagues {
  /** Only a player with a name and a picture of their own is listed: for any other the call-back never runs. */
  postRating(leagueId: string, rating: number, callback?: SuccessCallback): void {
    const { id, name, avatar } = connector.player;
    if (!name || !avatar || avatar.startsWith(BUILT_IN_AVATAR)) return;
    requestSuccess('POST', path`/leagues/${leagueId}`, { id, name, avatar, rating }, callback);
  }

  /**
   * `ids` are joined by commas. Answers a list of `{ id, rating, name, avatar }` for each, in their order. Only the
   * player's own `id` is the real one, by which their entry is found.
   */
  get(ids: string, callback?: AnswerCallback): void {
    const query = ids.split(',').map(encodeURIComponent).join(',');
    requestAnswer('GET', `/leagues?ids=${query}${path`&user=${connector.player.id}`}`, {}, callback);
  }
}
