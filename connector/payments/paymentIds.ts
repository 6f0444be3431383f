import type { PurchaseRecord } from './types';

/** Such an id only holds the place of the one that the payments server will give. */
export function isTmpPaymentId(paymentId?: string): boolean {
  return String(paymentId).startsWith('tmp');
}

/** Undefined while the purchase has no id, or a temporary one. */
export function findFinalId({ paymentId }: PurchaseRecord): string | undefined {
  return paymentId && !isTmpPaymentId(paymentId) ? paymentId : undefined;
}

/** An id from a store or a server, which may send it as a number. */
export function readId(value: unknown): string | undefined {
  return (typeof value === 'string' && value) || typeof value === 'number' ? String(value) : undefined;
}

/** All that a log or a report may tell of a purchase: its payload holds tokens, and logs reach the server. */
export function nameForLog({ productId, paymentId }: Partial<PurchaseRecord>): string {
  return `productId: ${productId} paymentId: ${paymentId}`;
}
