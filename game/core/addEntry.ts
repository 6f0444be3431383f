import { vandrel } from '../vandrel';

/**
 * Registers an entry under a name that must be free. A second one throws in debug builds and in tests without a page;
 * a player's build goes on, with the later one.
 */
export function addEntry<Entry>(table: Record<string, Entry>, name: string, entry: Entry): Entry {
  const isStrict = vandrel.config?.debugMode ?? typeof document === 'undefined';
  if (isStrict && table[name] !== undefined) throw new Error(`"${name}" is registered twice`);
  table[name] = entry;
  return entry;
}

/** Several at once, in their written order. */
export function addEntries<Table extends object>(table: Table, entries: Partial<NoInfer<Table>>): void {
  for (const [name, entry] of Object.entries(entries))
    addEntry(table as Record<string, unknown>, name, entry);
}
