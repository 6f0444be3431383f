import { hashCode, isRecord } from '../../core/utils/values';
import { readId } from '../paymentIds';

const MAX_ID_CHARS = 50;

/** A product or a purchase as the host's billing plugin tells it. Any field may be missing. */
export type HostRecord = Record<string, unknown>;

/** The records of a list; a single record counts as a list of one. */
export function listRecords(value: unknown): HostRecord[] {
  return [value].flat().filter(isRecord);
}

/** The store's own record within the host's. */
export function getReceipt({ receipt }: HostRecord): HostRecord {
  return isRecord(receipt) ? receipt : {};
}

/** A field of a purchase, or else of its receipt. */
export function readField(purchase: HostRecord, name: string): string | undefined {
  return readId(purchase[name]) ?? readId(getReceipt(purchase)[name]);
}

/** The payments server keeps 50 characters of an id. The hash keeps apart long ids that begin alike. */
export function shortenId(id: string): string {
  return id.length > MAX_ID_CHARS ? `${Math.abs(hashCode(id))}-${id}`.slice(0, MAX_ID_CHARS) : id;
}

/**
 * Stands for the order id that a purchase without an order lacks, such as one that was redeemed with a code. Ids reach
 * logs and other servers, so the token itself must not be in them. One hash alone could meet that of another purchase.
 */
export function nameByToken(token: string): string {
  const reversed = [...token].reverse().join('');
  return `no-order-${Math.abs(hashCode(token))}-${Math.abs(hashCode(reversed))}`;
}
