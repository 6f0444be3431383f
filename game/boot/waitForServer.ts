import { waitNoMore } from '../core/callbacks';

/** As `waitNoMore`, but nobody waits for an answer when the start has found no way to any server. */
export const waitForServer: typeof waitNoMore = (ms, callback) =>
  waitNoMore(connector.info.isCutOff ? 0 : ms, callback);
