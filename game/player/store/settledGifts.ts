import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';

type GiftId = string | number;

const IDS = shape.list(shape.where((id): id is GiftId => typeof id === 'string' || typeof id === 'number'));
const KEPT_IDS = 50;

/**
 * The last gifts that the player has taken or refused, on any phone. Their ids travel with the coins, of which the server
 * that offers a gift may not have heard yet. `list` is a name in the synced storage.
 */
export const listSettled = (list: string): GiftId[] => vandrel.syncedStorage.read(list, IDS);

export const isSettled = (list: string, id: GiftId): boolean => listSettled(list).includes(id);

export function noteSettled(list: string, id: GiftId): void {
  vandrel.syncedStorage.save(list, [...listSettled(list), id].slice(-KEPT_IDS));
}
