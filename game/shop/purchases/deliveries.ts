/**
 * Which purchases the player has got. The connector notes that too, but in a write of its own, after the game has stored
 * the reward: an app killed between the two would get the purchase again. This mark is stored with the reward, in one
 * flush.
 */
import type { PurchaseRecord } from '#connector';
import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

const KEPT_IDS = 30;

function listDelivered(): string[] {
  return vandrel.dataLoader.read(TYPES.PAYMENTS_DELIVERED, shape.list(shape.text()));
}

export function isDelivered({ paymentId }: PurchaseRecord): boolean {
  return paymentId !== undefined && listDelivered().includes(paymentId);
}

/** Right before the reward is given, which may flush the store. */
export function markDelivered(purchase: PurchaseRecord): void {
  if (!purchase.paymentId || isDelivered(purchase)) return;
  vandrel.dataLoader.save(
    TYPES.PAYMENTS_DELIVERED,
    [...listDelivered(), purchase.paymentId].slice(-KEPT_IDS),
  );
}
