/** What the player was given and what they paid, kept beside the game: the game's own record must always agree. */

export interface Entry {
  /** Coins and boosters by their reason, or a level that was won. */
  what: string;
  amount: number;
  /** As the player counts, with the language, since every language has its own. */
  level: string;
}

export interface Books {
  /** When the books were opened. */
  first: Record<string, number>;
  entries: Entry[];
  /** What the game says now. */
  now: Record<string, number>;
}

/** Runs in the page, whenever it has started. */
export function keepBooks(): void {
  if (globalThis.readBooks) return;
  const KEY = 'books';
  const { user, boosters, settings } = vandrel;
  const count = () => ({ level: user.getVirtualLevel(), coins: user.gold, ...boosters.data });
  const books = JSON.parse(localStorage.getItem(KEY) ?? 'null') ?? { first: count(), entries: [] };
  const store = () => localStorage.setItem(KEY, JSON.stringify(books));
  const note = (what: string, amount: number) => {
    const level = `${vandrel.Game.currentGame?.level.getHumanReadableNumber()} ${settings.language}`;
    books.entries.push({ what, amount, level });
    store();
  };
  store();
  const { earnHard, spendHard, incPhysicalLevel } = user;
  const { setAmount } = boosters;
  user.earnHard = (reason, amount, isSilent) => {
    note(`coins ${reason}`, amount);
    earnHard.call(user, reason, amount, isSilent);
  };
  user.spendHard = (reason, amount, isSilent) => {
    const isPaid = spendHard.call(user, reason, amount, isSilent);
    if (isPaid) note(`coins ${reason}`, -amount);
    return isPaid;
  };
  user.incPhysicalLevel = () => {
    note('level', 1);
    incPhysicalLevel.call(user);
  };
  boosters.setAmount = (id, amount) => {
    note(`${id}`, amount - boosters.getAmount(id));
    setAmount.call(boosters, id, amount);
  };
  Object.assign(globalThis, { readBooks: (): Books => ({ ...books, now: count() }) });
}

/** What was lost, or came twice. */
export function audit({ first, entries, now }: Books): string[] {
  const faults: string[] = [];
  for (const name of new Set([...Object.keys(first), ...Object.keys(now)])) {
    const own = entries.filter(({ what }) => what.split(' ')[0] === name);
    const expected = own.reduce((sum, { amount }) => sum + amount, first[name] ?? 0);
    if (now[name] !== expected) faults.push(`${name}: ${now[name]} in place of ${expected}`);
  }
  const once = entries.filter(({ what }) => what === 'level' || what === 'coins level_complete');
  const seen = new Set<string>();
  for (const { what, level } of once) {
    const key = `${what} for level ${level}`;
    if (seen.has(key)) faults.push(`${key} came twice`);
    seen.add(key);
  }
  return faults;
}

declare global {
  var readBooks: undefined | (() => Books);
}
