/** The robot's own account of what the player must own. It never hears of the wallet: only of deeds, and their prices. */

export interface Holdings {
  level: number;
  coins: number;
  hints: number;
  /** The boosters that open a letter. */
  magnifiers: number;
  cookies: number;
  stickers: number;
  /** Points of duplicates, with those that have become jokers. */
  points: number;
}

export type Goods = Partial<Holdings>;

export interface Receipt extends Goods {
  /** Names the deed. One that is met again, after a kill or on the other phone, pays nothing. */
  for: string;
  /** Stickers that chance picks: each is new, or worth points. */
  draws?: number;
  /** So many coins more may come, by chance. */
  luck?: number;
}

export interface Entry extends Goods {
  for: string;
  time: number;
}

const NOTHING: Holdings = { level: 0, coins: 0, hints: 0, magnifiers: 0, cookies: 0, stickers: 0, points: 0 };
const GOODS = Object.keys(NOTHING) as (keyof Holdings)[];
const DUPLICATE_POINTS = { regular: 5, rare: 25 };

export class Ledger {
  readonly balance = { ...NOTHING };
  readonly entries: Entry[] = [];
  private readonly deeds = new Set<string>();
  private draws = 0;
  private luck = 0;

  constructor(entries: readonly Entry[]) {
    for (const entry of entries) this.enter(entry);
  }

  has(deed: string): boolean {
    return this.deeds.has(deed);
  }

  add({ draws = 0, luck = 0, ...receipt }: Receipt): void {
    if (this.has(receipt.for)) return;
    this.draws += draws;
    this.luck += luck;
    this.enter({ ...receipt, time: Date.now() });
  }

  /** What the player has too much or too little of. */
  audit(owned: Holdings): string[] {
    this.settleChance(owned);
    return GOODS.filter((name) => owned[name] !== this.balance[name]).map(
      (name) => `${name}: ${owned[name]} in place of ${this.balance[name]}`,
    );
  }

  /** Takes note of what chance has given, if it can have. */
  private settleChance(owned: Holdings): void {
    const { balance, draws, luck } = this;
    this.draws = this.luck = 0;
    const coins = owned.coins - balance.coins;
    if (coins > 0 && coins <= luck) this.add({ for: `luck ${this.entries.length}`, coins });
    if (!draws) return;
    const [stickers, points] = [owned.stickers - balance.stickers, owned.points - balance.points];
    const { regular, rare } = DUPLICATE_POINTS;
    const duplicates = draws - stickers;
    const rareOnes = (points - regular * duplicates) / (rare - regular);
    const isPossible = stickers >= 0 && Number.isInteger(rareOnes) && rareOnes >= 0 && rareOnes <= duplicates;
    this.add({
      for: `pack ${this.entries.length}`,
      ...(isPossible ? { stickers, points } : { stickers: draws }),
    });
  }

  private enter(entry: Entry): void {
    this.deeds.add(entry.for);
    this.entries.push(entry);
    for (const name of GOODS) this.balance[name] += entry[name] ?? 0;
  }
}
