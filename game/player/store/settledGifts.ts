import type { Snapshot } from '#connector';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';

type GiftId = string | number;

const IDS = shape.list(shape.where((id): id is GiftId => typeof id === 'string' || typeof id === 'number'));
/** So many friends' gifts can wait at a time, and be taken before the server hears of the first. */
const KEPT_IDS = 100;

/** Names in the synced storage: of friends' gifts, of support's, and of the prizes of a cup, by its type. */
export type SettledList = (typeof COIN_LISTS)[number] | `paidCups_${string}`;
const COIN_LISTS = ['settledRequests', 'takenGifts'] as const;

/**
 * The last gifts and prizes that the player has taken or refused, on any phone. Their ids travel with the coins, of which
 * the server that offers a gift may not have heard yet. So this is the mark that counts: where another copy of the
 * progress goes on without it ("progressReplaced"), the player has not got the gift, and marks on the device give way.
 */
export const listSettled = (list: SettledList): GiftId[] => vandrel.syncedStorage.read(list, IDS);

export const isSettled = (list: SettledList, id: GiftId): boolean => listSettled(list).includes(id);

export function noteSettled(list: SettledList, id: GiftId): void {
  vandrel.syncedStorage.save(list, addIds(listSettled(list), [id]));
}

/** Before that no server may forget a gift: another copy of the progress may go on here, and lack it. */
export function isSavedOnServer(): boolean {
  const { synchronizer, SYNC_STATUS, config } = connector;
  const { status } = synchronizer;
  const hasServer = config.syncApiURL && status !== SYNC_STATUS.DISABLE;
  return !hasServer || (status === SYNC_STATUS.IDLE && synchronizer.hasSentAll());
}

/** For a copy that gets the coins that were won on another one: what those were given for is settled there, too. */
export function joinSettled(copy: Snapshot, other: Snapshot): Snapshot {
  const [storage, others] = [copy.syncedStorage, other.syncedStorage].map((one) =>
    isRecord(one) ? one : {},
  );
  const lists = COIN_LISTS.filter((list) => others![list]).map((list) => [
    list,
    addIds(readAs(IDS, storage![list]), readAs(IDS, others![list])),
  ]);
  return lists.length ? { ...copy, syncedStorage: { ...storage, ...Object.fromEntries(lists) } } : copy;
}

const addIds = (ids: GiftId[], others: GiftId[]) => [...new Set([...ids, ...others])].slice(-KEPT_IDS);
