type Cleaner = () => void;

interface Owner {
  _cleaners?: Cleaner[] | null;
  addCleaner?: (cleaner: Cleaner) => void;
}

/** Ties an undo step to the life of its owner. Nodes run theirs when they are cleaned up. */
export function addCleaner(owner: object | null | undefined, cleaner: Cleaner): void {
  if (!owner || typeof owner !== 'object') return;
  const holder = owner as Owner;
  // An engine node keeps its own list.
  if (typeof holder.addCleaner === 'function') {
    holder.addCleaner(cleaner);
    return;
  }
  holder._cleaners ??= [];
  holder._cleaners.push(cleaner);
}

/** A cleaner that is added meanwhile does not run, and goes with the list. */
export function runCleaners(owner: object): void {
  const holder = owner as Owner;
  if (!holder._cleaners) return;
  for (const cleaner of [...holder._cleaners]) cleaner?.();
  holder._cleaners = null;
}
