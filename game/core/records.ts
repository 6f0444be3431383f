export { isRecord } from '../../common/values';

export type Fields = Record<string, unknown>;

/** Lists too. */
export function isObject(value: unknown): value is Fields {
  // The typeof of null is 'object' as well, so null is ruled out separately.
  return typeof value === 'object' && value !== null;
}
