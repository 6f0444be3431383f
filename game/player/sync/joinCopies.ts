import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { humanReadableNumber, LEVELS_PER_EPISODE } from '../../core/texts';
import { vandrel } from '../../vandrel';
import type { LevelPosition } from '../account/User';
import { joinSettled } from '../store/settledGifts';
import type { Gains } from './addGains';
import { addBought } from './boughtGoods';
import { keepLastWord } from './deletionPlan';
import { listBlankTables } from './SyncAdapters';

/** What a save held when it was found damaged. Empty until the first start on it has gone on. */
export const FOUND = shape.record({ gold: shape.amount(), level: shape.amount() });
export type Found = ValueOf<typeof FOUND>;

/** Why a copy gives way to the account's other one, however far it is. Without a reason, it is only behind. */
export interface Doubts {
  /** It is another account's progress, on which this one has played meanwhile. */
  isBorrowed?: boolean;
  /** It does not fit its checksum: only what was won since is known. */
  found?: Found;
}

/** What is damaged reads as no number, and stays no number: the device keeps its own. */
const USER = shape.record({
  gold: shape.count(Number.NaN),
  episode: shape.count(Number.NaN),
  level: shape.count(Number.NaN),
  progress: shape.count(0),
});

/** One copy of an account's progress, with what is the player's own of another one, whose place it takes. */
export function joinCopies(winner: Snapshot, loser: Snapshot, { isBorrowed, found }: Doubts = {}): Snapshot {
  // Of a deleted account, only the news is left.
  if (!isRecord(winner.users)) return winner;
  // Its own tables, or none.
  if (isBorrowed) return addBought({ ...listBlankTables(), ...winner }, loser, { onlyNoted: Boolean(found) });
  const copy = keepLastWord(winner, loser);
  if (!found) return addBought(copy, loser);
  const gains = findWinnings(winner, loser, found);
  return addBought(joinSettled(copy, loser), loser, { onlyNoted: true, gains });
}

/** The coins that were won include those that were bought. */
function findWinnings(winner: Snapshot, loser: Snapshot, found: Found): Partial<Gains> {
  const user = readAs(USER, loser.users);
  const { gold = user.gold, level = countLevels(user) } = found;
  return {
    coins: Math.max(0, user.gold - gold),
    position: addLevels(readAs(USER, winner.users), countLevels(user), level),
  };
}

const countLevels = ({ episode, level, progress }: LevelPosition) =>
  humanReadableNumber(episode, level) + progress;

/** No further than the other copy: on another phone the same levels may have been won. */
function addLevels(copy: LevelPosition, reached: number, before: number): Partial<LevelPosition> | undefined {
  const added = Math.min(reached - before, reached - countLevels(copy));
  if (!(added > 0)) return undefined;
  const number = LEVELS_PER_EPISODE * copy.episode + copy.level;
  // Past the last episode, levels are counted apart.
  const left = Math.max(0, LEVELS_PER_EPISODE * vandrel.user.getEpisodesAmount() - number);
  const next = number + Math.min(added, left);
  return {
    episode: Math.floor(next / LEVELS_PER_EPISODE),
    level: next % LEVELS_PER_EPISODE,
    progress: copy.progress + Math.max(0, added - left),
  };
}
