import { buildPuzzle } from './buildPuzzle';
import { Memory } from './chooseWords';
import { type LevelPlan, planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE } from './languages';
import type { Puzzle } from './puzzle';
import { createRandom } from './random';
import { findWheels, type Wheel } from './wheels';

/** Some wheels make no board of the wanted size, so there are a few more than levels. */
const SPARE_WHEELS = 20;
/** How far around the wanted effort a wheel is looked for. */
const NEIGHBOURS = 60;

/** The wheels of one size from the easiest to the hardest; each is used once. */
class Pool {
  private readonly used = new Set<Wheel>();

  constructor(
    private readonly wheels: Wheel[],
    private readonly memory: Memory,
  ) {}

  /** Near the wanted effort, the ones first whose words the player has not seen for longest. */
  list(plan: LevelPlan): Wheel[] {
    const middle = Math.round(plan.effort * (this.wheels.length - 1));
    const near: { wheel: Wheel; clash: number }[] = [];
    for (let distance = 0; near.length < NEIGHBOURS && distance < this.wheels.length; distance++) {
      for (const place of new Set([middle - distance, middle + distance])) {
        const wheel = this.wheels[place];
        if (wheel && !this.used.has(wheel)) near.push({ wheel, clash: this.measureClash(wheel, plan) });
      }
    }
    return near.sort((a, b) => a.clash - b.clash).map(({ wheel }) => wheel);
  }

  private measureClash({ boardWords, mainWord }: Wheel, { wordCount, tag }: LevelPlan): number {
    const seen = boardWords.reduce((sum, word) => sum + this.memory.count(word), 0) / boardWords.length;
    const missing = Math.max(0, wordCount - boardWords.length);
    const generous = tag === 'bonus' ? boardWords.length * 0.05 : 0;
    return seen + this.memory.count(mainWord) * 3 + missing * 0.4 - generous;
  }

  use(wheel: Wheel): void {
    this.used.add(wheel);
  }
}

function firstWheel({ language }: Lexicon): Wheel {
  const [mainWord] = language.firstWords;
  return { letters: mainWord, mainWord, boardWords: [...language.firstWords], effort: 0, charm: 0 };
}

/** All levels of a language in their order; the same ones each time. */
export function* makeEpisodes(lexicon: Lexicon): Generator<Puzzle[]> {
  const random = createRandom(1);
  const memory = new Memory();
  const plans = planLevels(lexicon.language, random);
  const pools = new Map<number, Pool>();
  const first = firstWheel(lexicon);
  for (const size of new Set(plans.map(({ wheelSize }) => wheelSize))) {
    const wanted = plans.filter(({ wheelSize }) => wheelSize === size).length;
    const wheels = findWheels(lexicon, size, Math.ceil(wanted * 1.1) + SPARE_WHEELS);
    const isFirst = ({ letters }: Wheel) => letters === [...first.letters].sort().join('');
    pools.set(
      size,
      new Pool(
        wheels.filter((wheel) => !isFirst(wheel)),
        memory,
      ),
    );
  }

  const make = (plan: LevelPlan): Puzzle => {
    const pool = pools.get(plan.wheelSize)!;
    for (const wheel of plan.number === 0 ? [first] : pool.list(plan)) {
      const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
      if (!puzzle) continue;
      pool.use(wheel);
      return puzzle;
    }
    throw new Error(
      `${lexicon.language.code}: no wheel of ${plan.wheelSize} letters for level ${plan.number}`,
    );
  };
  for (let start = 0; start < plans.length; start += LEVELS_PER_EPISODE) {
    yield plans.slice(start, start + LEVELS_PER_EPISODE).map(make);
  }
}
