import { waitNoMore } from '../core/callbacks';

const CUT_OFF_MS = 1000;

/**
 * As `waitNoMore`, but only for a moment when the start has found no way to the server of the configuration: there may
 * be one to the others.
 */
export const waitForServer: typeof waitNoMore = (ms, callback) =>
  waitNoMore(connector.info.isCutOff ? CUT_OFF_MS : ms, callback);
