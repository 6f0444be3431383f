import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import type { LevelPosition } from '../account/User';
import type { BoosterAmounts } from '../rewards/RewardRecord';

/** What a copy of the progress gets from another one, whose place it takes. */
export interface Gains {
  coins: number;
  boosters: BoosterAmounts;
  /** After the levels that were won. */
  position?: Partial<LevelPosition>;
}

/** What is damaged reads as no number, and stays no number: the device keeps its own. */
const USER = shape.record({ gold: shape.count(Number.NaN), progressCompare: shape.amount(0) });
const AMOUNTS = shape.table(shape.count(Number.NaN));

export function addGains(copy: Snapshot, { coins, boosters, position }: Gains): Snapshot {
  if (!isRecord(copy.users)) return copy;
  const { gold, progressCompare } = readAs(USER, copy.users);
  const users = {
    ...copy.users,
    ...position,
    gold: gold + coins,
    // Coins alone are no progress: after a kill before they were sent, the server's copy would replace them.
    progressCompare: progressCompare + 1,
  };
  // A copy without the table leaves the device's boosters.
  return isRecord(copy.boosters)
    ? { ...copy, users, boosters: addAmounts(readAs(AMOUNTS, copy.boosters), boosters) }
    : { ...copy, users };
}

export function addAmounts(amounts: BoosterAmounts, added: BoosterAmounts): BoosterAmounts {
  const sums = { ...amounts };
  for (const [id, amount] of Object.entries(added)) sums[id] = (sums[id] ?? 0) + amount;
  return sums;
}
