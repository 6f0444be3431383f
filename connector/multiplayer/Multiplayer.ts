import { isRecord, isText } from '../core/utils/values';
import { Cups } from './Cups';
import { MultiBots } from './MultiBots';
import { MultiLeagues } from './MultiLeagues';
import { MultiplayerRequests } from './MultiplayerRequests';
import { MultiRewardedPromo } from './MultiRewardedPromo';
import { request } from './server';

/** The clients of the multiplayer server. Each operation is one request, and none is tried again. */
export class Multiplayer {
  readonly cups = new Cups();
  readonly bots = new MultiBots();
  readonly leagues = new MultiLeagues();
  readonly requests = new MultiplayerRequests();
  readonly rewardedpromo = new MultiRewardedPromo();

  /** The code of two letters, unless the server cannot tell where the player is. */
  getCountry(callback: (isSucceeded: boolean, code?: string) => void): void {
    request(
      'GET',
      '/country',
      {},
      (answer) =>
        callback(true, isRecord(answer) && isText(answer.countryCode) ? answer.countryCode : undefined),
      () => callback(false),
    );
  }
}
