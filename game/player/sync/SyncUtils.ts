import type { Snapshot } from '#connector';
import { type Fields, isRecord } from '../../core/records';
import { vandrel } from '../../vandrel';
import { ExpHelper } from '../account/ExpHelper';

/** The first in which two copies differ tells which is ahead. */
export const POSITION = ['episode', 'level', 'progress', 'progressCompare'];

export const SyncUtils = {
  /** What a session check tells the server of the progress on this device. */
  getHeader() {
    const { user, paymentsHistory, config } = vandrel;
    return {
      ...user.currentPhysicalLevel,
      progressCompare: user.progressCompare,
      exp: ExpHelper.GetMainInstance().getExp(),
      payer: paymentsHistory.isPayer(),
      guest: user.guest,
      version: config.version,
    };
  },

  /** Above 0 when the header is ahead, below 0 when the snapshot is. */
  progressComparator(header: Fields, { users }: Snapshot): number {
    const remote = isRecord(users) ? users : {};
    for (const name of POSITION) {
      const difference = (Number(header[name]) || 0) - (Number(remote[name]) || 0);
      if (difference) return difference;
    }
    return 0;
  },
};
