import { vi } from 'vitest';

/**
 * Notes all that can be reached from the roots (tables, static members, lists) and gives what puts it back. A real
 * restart loads every module anew; a test keeps its imports, so what the last run has left in them must go.
 */
export function rememberState(roots: object[], leftAlone: object[]): () => void {
  const seen = new Set<unknown>(leftAlone);
  const restorers: (() => void)[] = [];
  const visit = (value: unknown): void => {
    if (Object(value) !== value || seen.has(value) || Object.isFrozen(value)) return;
    if (ArrayBuffer.isView(value) || vi.isMockFunction(value)) return;
    seen.add(value);
    const [members, restore] = remember(value as object);
    restorers.push(restore);
    members.forEach(visit);
  };
  roots.forEach(visit);
  return () => {
    for (const restore of restorers) restore();
  };
}

function remember(value: object): [members: unknown[], restore: () => void] {
  if (value instanceof Map || value instanceof Set) {
    const entries = [...value.entries()];
    const restore = () => {
      value.clear();
      for (const [key, member] of entries) {
        if (value instanceof Map) value.set(key, member);
        else value.add(member);
      }
    };
    return [[...value.values()], restore];
  }
  if (Array.isArray(value)) {
    const items = [...value];
    return [items, () => void value.splice(0, value.length, ...items)];
  }
  const record = value as Record<string, unknown>;
  const listFields = () =>
    Object.keys(record).filter((key) => Object.getOwnPropertyDescriptor(record, key)!.writable);
  const fields = new Map(listFields().map((key) => [key, record[key]]));
  const restore = () => {
    for (const key of listFields())
      if (!fields.has(key) && !vi.isMockFunction(record[key])) delete record[key];
    for (const [key, member] of fields) {
      if (record[key] !== member && !vi.isMockFunction(record[key])) record[key] = member;
    }
  };
  return [[...fields.values()], restore];
}
