import { vandrel } from '../vandrel';

/** Registers an entry. A second one of the same name is a fault that a player's build lives with: the later one wins. */
export function addEntry<Entry>(table: Record<string, Entry>, name: string, entry: Entry): Entry {
  if (name in table && vandrel.config?.debugMode) throw new Error(`"${name}" is registered twice`);
  table[name] = entry;
  return entry;
}
