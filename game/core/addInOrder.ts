import { addEntry } from './addEntry';

/** Enters into a table whose members keep the order of a list, in whatever order their files load. */
export function addInOrder(table: object, order: readonly string[], name: string, entry: unknown): void {
  const members = table as Record<string, unknown>;
  addEntry(members, name, entry);
  // A slot's entry is a listed name followed by the slot's id.
  const place = (key: string) =>
    order.includes(key) ? order.indexOf(key) : order.findIndex((listed) => key.startsWith(listed));
  const own = place(name);
  // A member that is entered anew becomes the last one.
  for (const key of Object.keys(members)) {
    if (place(key) <= own) continue;
    const later = members[key];
    delete members[key];
    members[key] = later;
  }
}
