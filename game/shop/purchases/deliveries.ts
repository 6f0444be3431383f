/**
 * Which purchases the player has got. The connector notes that too, but in a write of its own, after the game has stored
 * the reward: an app killed between the two would get the purchase again. This mark is stored with the reward, in one
 * flush.
 */
import type { PurchaseRecord } from '#connector';
import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { isNoted } from '../../player/sync/boughtGoods';
import { vandrel } from '../../vandrel';

const KEPT_IDS = 30;

function listDelivered(): string[] {
  return vandrel.dataLoader.read(TYPES.PAYMENTS_DELIVERED, shape.list(shape.text()));
}

/** A full phone keeps no mark. But its progress can have reached the server, and come back with the note of the payment. */
export function isDelivered({ paymentId }: PurchaseRecord): boolean {
  return paymentId !== undefined && (listDelivered().includes(paymentId) || isNoted(paymentId));
}

/** Right before the reward is given, which may flush the store. */
export function markDelivered(purchase: PurchaseRecord): void {
  const { paymentId } = purchase;
  const ids = listDelivered();
  if (!paymentId || ids.includes(paymentId)) return;
  vandrel.dataLoader.save(TYPES.PAYMENTS_DELIVERED, [...ids, paymentId].slice(-KEPT_IDS));
}
