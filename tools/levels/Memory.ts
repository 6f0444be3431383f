/** A word weighs on the player's memory for so many levels, less with each. */
export const REMEMBERED_LEVELS = 200;
const RECENT_LEVELS = 10;

/** The answers of the levels so far. */
export class Memory {
  private levels = 0;
  /** The numbers of the levels that asked for a word, the last one first. */
  private readonly uses = new Map<string, number[]>();
  private readonly weights = new Map<string, number>();

  add(words: readonly string[]): void {
    for (const word of words) this.uses.set(word, [this.levels, ...(this.uses.get(word) ?? [])]);
    this.levels++;
    this.weights.clear();
  }

  private listRemembered(word: string): number[] {
    const uses = this.uses.get(word) ?? [];
    const end = uses.findIndex((level) => this.levels - level > REMEMBERED_LEVELS);
    return end < 0 ? uses : uses.slice(0, end);
  }

  isRecent(word: string): boolean {
    const last = this.uses.get(word)?.[0];
    return last !== undefined && this.levels - last <= RECENT_LEVELS;
  }

  /** How tired the player is of a word: 1 for a use just now, which fades, and a little for every use there was. */
  weigh(word: string): number {
    let weight = this.weights.get(word);
    if (weight === undefined) {
      weight = Math.sqrt(this.uses.get(word)?.length ?? 0) * 0.1;
      for (const level of this.listRemembered(word))
        weight += (1 - (this.levels - level) / REMEMBERED_LEVELS) ** 2;
      this.weights.set(word, weight);
    }
    return weight;
  }

  /** The most of these words that stood together on one remembered board. */
  countShared(words: readonly string[]): number {
    const shared = new Map<number, number>();
    for (const level of words.flatMap((word) => this.listRemembered(word))) {
      shared.set(level, (shared.get(level) ?? 0) + 1);
    }
    return Math.max(0, ...shared.values());
  }

  /** Whether a board of these words would feel like one that the player has solved. */
  isRepetition(words: readonly string[]): boolean {
    return this.countShared(words) > words.length / 2;
  }
}
