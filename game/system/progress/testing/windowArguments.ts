/*
 * Supplies sample constructor arguments for two windows; each entry is a function, so `Date.now()`
 * is read at the call.
 */
import type { WindowArguments } from '../../../scenes/testing/windowTable';

const HOURS_26 = 26 * 3600_000;

export const WINDOW_ARGUMENTS: WindowArguments = {
  ConflictWindow: () => [
    {
      localSnapshot: { users: { level: 11, gold: 12500 } },
      remoteSnapshot: { users: { episode: 14, level: 3, gold: 730, visited: Date.now() - HOURS_26 } },
    },
  ],
  SoftConversionWindow: () => [{ hard: 25 }],
};
