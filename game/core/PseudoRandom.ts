import { vandrel } from '../vandrel';
import { throwAsync } from './errors';
import { hashCode } from './texts';

const MODULUS = 2 ** 31;
const MULTIPLIER = 1103515245;
const INCREMENT = 12345;
/** A seed is taken only if its first draws differ from each other. */
const TESTED_DRAWS = 100;

export type Seed = string | number;
/** `false` draws from a new random place; the channel goes on afterwards as if nothing had happened. */
type CallSeed = Seed | false;

/**
 * Random numbers that come out the same on every device for the same seed: groups of experiments, stars on a board,
 * levels to replay. What need not repeat is drawn from the channel without a name, or from `mathRandom`.
 */
export class PseudoRandom {
  static readonly CHANNELS = new Map<string | undefined, PseudoRandom>();

  /** A whole number below 2^31. */
  state = 0;

  /** A named channel begins with the hash of its name, so it repeats itself on every run. */
  constructor(readonly channel?: string) {
    if (channel === undefined) this.randomSeed();
    else this.seed(channel);
  }

  static GET(channel?: string): PseudoRandom {
    let random = PseudoRandom.CHANNELS.get(channel);
    if (!random) {
      random = new PseudoRandom(channel);
      PseudoRandom.CHANNELS.set(channel, random);
    }
    return random;
  }

  static mathRandom(): number {
    return Math.random();
  }

  static mathChoose<T>(list: readonly T[]): T | undefined {
    return list[Math.floor(PseudoRandom.mathRandom() * list.length)];
  }

  seed(value: Seed): number {
    if (typeof value === 'string') return this.seed(hashCode(value));
    if (typeof value === 'number') {
      // The leading digits of the text: 1e21 counts as 1, on every device alike.
      this.state = Math.abs(Number.parseInt(String(value), 10) || 0) % MODULUS;
    } else {
      throwAsync('Expecting string as seed');
    }
    return this.state;
  }

  randomSeed(): void {
    const drawn = new Set<number>();
    let seed = 0;
    while (drawn.size < TESTED_DRAWS) {
      drawn.clear();
      seed = Math.floor(PseudoRandom.mathRandom() * MODULUS);
      this.state = seed;
      for (let draw = 0; draw < TESTED_DRAWS; draw++) drawn.add(this.nextInt());
    }
    this.state = seed;
  }

  /**
   * The product often exceeds 2^53 and loses its low bits. Stored seeds count on exactly that: an exact product would
   * move stars on boards and players between groups.
   */
  nextInt(): number {
    this.state = (MULTIPLIER * this.state + INCREMENT) % MODULUS;
    return this.state;
  }

  /** From 0 to below 1. */
  nextDouble(): number {
    return this.nextInt() / MODULUS;
  }

  /** A whole number, both bounds included; with one bound, from 0 to below it. */
  random(low: number, high?: number, seed?: CallSeed): number {
    if (high === undefined) return this.random(0, low - 1, seed);
    return this.withSeed(seed, () => low + Math.floor(this.nextDouble() * (high - low + 1)));
  }

  choose<T>(list: readonly T[], seed?: CallSeed): T | undefined {
    return list.length ? list[this.random(0, list.length - 1, seed)] : undefined;
  }

  /** Takes the chosen elements out of the given list. */
  chooseN<T>(list: T[], count: number, seed?: CallSeed): T[] {
    return this.withSeed(seed, () => {
      const chosen: T[] = [];
      while (chosen.length < count && list.length) {
        const element = this.choose(list)!;
        list.splice(list.indexOf(element), 1);
        chosen.push(element);
      }
      return chosen;
    });
  }

  shuffle<T>(list: readonly T[], seed?: CallSeed): T[] {
    return this.withSeed(seed, () => {
      const shuffled = list.slice();
      for (let index = shuffled.length - 1; index > 0; index--) {
        const other = Math.floor(this.nextDouble() * (index + 1));
        [shuffled[index], shuffled[other]] = [shuffled[other]!, shuffled[index]!];
      }
      return shuffled;
    });
  }

  /** An index by weight; none if the weights add up to less than 1 and the draw fell beyond them. */
  pickOne(weights: readonly number[]): number | undefined {
    let rest = this.nextDouble();
    for (const [index, weight] of weights.entries()) {
      rest -= weight;
      if (rest < 0) return index;
    }
    return undefined;
  }

  /** Several picks by weight. What the weights leave of 1 is shared by the values that have none. */
  probability<T>(count: number | readonly [number, number], weights: number[], values: readonly T[]): T[] {
    const picks = typeof count === 'number' ? count : this.random(...count);
    const missing = values.length - weights.length;
    if (missing > 0) {
      const share = (1 - weights.reduce((sum, weight) => sum + weight, 0)) / missing;
      weights.push(...Array<number>(missing).fill(share));
    }
    const indices: number[] = [];
    for (let pick = 0; pick < picks; pick++) {
      const index = this.pickOne(weights);
      if (index !== undefined) indices.push(index);
    }
    // As texts: 10 stands before 2. Seeded results depend on it.
    return indices.sort().map((index) => values[index]!);
  }

  private withSeed<T>(seed: CallSeed | undefined, draw: () => T): T {
    if (seed === undefined) return draw();
    if (vandrel.config.debugMode) {
      console.warn('replace occurrence with PseudoRandom.GET(channel)', new Error().stack);
    }
    const { state } = this;
    this.seed(seed === false ? Math.floor(1e6 * PseudoRandom.mathRandom()) : seed);
    try {
      return draw();
    } finally {
      this.state = state;
    }
  }
}
