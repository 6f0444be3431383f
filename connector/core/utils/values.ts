import { isRecord } from '../../../common/values';

export {
  formatAmount,
  hashCode,
  INTERVALS,
  isRecord,
  parseInterval,
  stringify,
  substract,
} from '../../../common/values';

export function isText(value: unknown): value is string {
  return typeof value === 'string';
}

/** A text that can stand in an address: `encodeURIComponent` refuses half a character, which damage may leave. */
export function isAddressPart(value: unknown): value is string {
  try {
    return isText(value) && encodeURIComponent(value) !== undefined;
  } catch {
    return false;
  }
}

export function isTextList(value: unknown): value is string[] {
  return Array.isArray(value) && value.every(isText);
}

/** The test for a record whose named fields are absent or pass their own tests. */
export function recordOf<T extends object>(tests: { [K in keyof T]-?: (field: unknown) => boolean }) {
  const entries = Object.entries<(field: unknown) => boolean>(tests);
  return (value: unknown): value is T =>
    isRecord(value) &&
    entries.every(([name, fits]) => (value[name] ?? undefined) === undefined || fits(value[name]));
}

/** Inherited properties are copied too, so that a record made over a prototype loses nothing. */
export function clone<T>(value: T, deep?: boolean): T {
  if (typeof value !== 'object' || value === null) return value;
  const copy = (item: unknown) => (deep ? clone(item, true) : item);
  if (Array.isArray(value)) return value.map(copy) as T;
  const record: Record<string, unknown> = {};
  for (const key in value) record[key] = copy(value[key]);
  return record as T;
}
