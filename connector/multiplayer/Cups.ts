import {
  type AnswerCallback,
  path,
  request,
  requestAnswer,
  requestSuccess,
  type SuccessCallback,
} from './server';

export interface CupProfile {
  name?: string;
  avatar?: string;
}

/** Timed races for a score, whose standings the server keeps. */
export class Cups {
  /** Answers `{ cupId, start }`. */
  join(
    cupName: string,
    country: string,
    body: CupProfile & { userId?: string },
    callback: AnswerCallback,
  ): void {
    requestAnswer('POST', path`/cup/join/${cupName}/${country}`, body, callback);
  }

  /**
   * Answers `{ time, score, participants }`: the milliseconds left, the player's score, and everybody, best first. Of a
   * cup that is gone it answers `{}`, which servers may also say by their status.
   */
  get(
    cupId: string,
    participantId: string,
    callback: (isSucceeded: boolean, answer?: unknown) => void,
  ): void {
    request(
      'GET',
      path`/cup/${cupId}/${participantId}`,
      {},
      (answer) => callback(true, answer),
      ({ status }) => (status === 404 ? callback(true, {}) : callback(false)),
    );
  }

  /** Answers `{ leaders, playerResult }`: how often each has come first, second and third. */
  getTop(cupName: string, userId: string, callback: AnswerCallback): void {
    requestAnswer('GET', path`/cup/leaders/${cupName}/${userId}`, {}, callback);
  }

  postScore(cupId: string, userId: string, delta: number, callback: SuccessCallback): void {
    requestSuccess('POST', path`/cup/${cupId}`, { userId, delta }, callback);
  }

  updateProfile(
    cupId: string,
    userId: string,
    { name, avatar }: CupProfile,
    callback?: SuccessCallback,
  ): void {
    requestSuccess('POST', path`/cup/updateprofile/${cupId}`, { userId, name, avatar }, callback);
  }

  addFakePlayers(cupId: string, value: number, callback: SuccessCallback): void {
    requestSuccess('GET', path`/cup/addfakeplayers/${cupId}/${value}`, {}, callback);
  }
}
