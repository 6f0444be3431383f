import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';

/** What a copy of an account knows of its deletion. */
export const DELETION_PLAN = shape.record({
  /** From this time on the account counts as deleted. */
  planned: shape.amount(),
  /** Plans up to this time were taken back. Older releases don't tell. */
  cancelled: shape.amount(),
});
export type DeletionPlan = ValueOf<typeof DELETION_PLAN>;

const readPlan = ({ userdelete }: Snapshot): DeletionPlan => readAs(DELETION_PLAN, userdelete);

/** The winner of two copies, with a decision of the player that only the other one has heard of. */
export function keepLastWord(winner: Snapshot, loser: Snapshot): Snapshot {
  const [own, other] = [readPlan(winner), readPlan(loser)];
  // An older release may have taken back the very plan that it lacks.
  if (!own.planned && own.cancelled === undefined) return winner;
  const cancelled = Math.max(own.cancelled ?? 0, other.cancelled ?? 0);
  const latest = Math.max(own.planned ?? 0, other.planned ?? 0);
  const planned = latest > cancelled ? latest : undefined;
  if (planned === own.planned && cancelled === own.cancelled) return winner;
  return { ...winner, userdelete: { planned, cancelled } };
}

/** Whether the news that the account was deleted follows a plan that the player had taken back. */
export function isRefuted(news: Snapshot, own: Snapshot): boolean {
  const { planned } = readPlan(news);
  return !isRecord(news.users) && planned !== undefined && planned <= (readPlan(own).cancelled ?? 0);
}
