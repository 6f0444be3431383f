import { addEntry } from './addEntry';

/** Enters into a table whose members keep the order of a list, in whatever order their files load. */
export function addInOrder(table: object, order: readonly string[], name: string, entry: unknown): void {
  const members = table as Record<string, unknown>;
  addEntry(members, name, entry);
  // A slot's entry is a listed name followed by the slot's id.
  const place = (key: string) => {
    const index = order.indexOf(key);
    return index < 0 ? order.findIndex((listed) => key.startsWith(listed)) : index;
  };
  const own = place(name);
  const others = Object.keys(members).filter((key) => key !== name);
  let later = others.length;
  while (later > 0 && place(others[later - 1]!) > own) later--;
  // A member that is entered anew becomes the last one.
  for (const key of others.slice(later)) {
    const member = members[key];
    delete members[key];
    members[key] = member;
  }
}
