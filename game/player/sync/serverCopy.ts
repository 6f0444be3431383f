import { type Fields, isRecord } from '../../core/records';
import { readAs, type Shape } from '../../core/shapes';

/**
 * Reads the server's copy of a table. What is damaged in it stays as it is on the device: a field of a record, or else
 * the whole. What is absent was removed on purpose, and takes its default.
 */
export function readServerCopy<T>(form: Shape<T>, record: unknown, own: T): T {
  if (record === undefined || record === null) return own;
  const damaged: string[] = [];
  const copy = readAs(form, record, (path) => damaged.push(path.split('.')[0]!));
  if (!damaged.length) return copy;
  if (damaged.includes('') || !isRecord(copy)) return own;
  const kept = Object.fromEntries(damaged.map((name) => [name, (own as Fields)[name]]));
  return Object.fromEntries(
    Object.entries({ ...copy, ...kept }).filter(([, value]) => value !== undefined),
  ) as T;
}

/** For a table of values that only their owners understand: one that is of another kind than the device's is damaged. */
export function readServerValues(record: unknown, own: Fields): Fields {
  if (!isRecord(record)) return own;
  const entries = Object.entries(record).map(([name, value]) => {
    const isDamaged = own[name] !== undefined && kindOf(value) !== kindOf(own[name]);
    return [name, isDamaged ? own[name] : value];
  });
  return Object.fromEntries(entries);
}

const kindOf = (value: unknown) => Object.prototype.toString.call(value);
