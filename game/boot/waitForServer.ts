import { waitNoMore } from '../core/callbacks';

/** The start waits so twice, one after the other. */
const CUT_OFF_MS = 700;

/**
 * As `waitNoMore`, but only for a moment when the start has found no way to the server of the configuration: there may
 * be one to the others.
 */
export function waitForServer(ms: number, callback: () => void, cutOffMs = CUT_OFF_MS): () => void {
  return waitNoMore(connector.info.isCutOff ? cutOffMs : ms, callback);
}
