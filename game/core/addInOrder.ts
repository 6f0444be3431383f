import { addEntry } from './addEntry';

/** Enters into a table whose members keep the order of a list, in whatever order their files load. */
export function addInOrder(table: object, order: readonly string[], name: string, entry: unknown): void {
  const members = table as Record<string, unknown>;
  addEntry(members, name, entry);
  // A slot's entry is a listed name followed by the slot's id.
  const place = (key: string) =>
    order.includes(key) ? order.indexOf(key) : order.findIndex((listed) => key.startsWith(listed));
  for (const [key, value] of Object.entries(members).sort(([a], [b]) => place(a) - place(b))) {
    delete members[key];
    members[key] = value;
  }
}
