import { createRandom } from '../random';
import { buildPuzzle } from './buildPuzzle';
import { Memory } from './chooseWords';
import { type LevelPlan, planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE, WHEEL_SIZES } from './languages';
import { sortLetters } from './letters';
import type { Puzzle } from './puzzle';
import { type Wheel, WheelFinder } from './wheels';

/** Some wheels make no board of the wanted size, so there are a few more than levels. */
const SPARE_WHEELS = 20;
/** How far around the wanted effort a wheel is looked for. */
const NEIGHBOURS = 60;

/** The wheels of one size from the easiest to the hardest; each is used once. */
class Pool {
  private readonly wheels: Wheel[];
  private readonly used = new Set<Wheel>();

  constructor(
    wheels: Wheel[],
    private readonly memory: Memory,
  ) {
    this.wheels = wheels.sort((a, b) => a.effort - b.effort);
  }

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
  const { language } = lexicon;
  const finders = Array.from(
    { length: WHEEL_SIZES },
    (_, index) => new WheelFinder(lexicon, language.smallestWheel + index),
  );
  const plans = planLevels(
    language,
    finders.map(({ wholeWords }) => wholeWords),
    random,
  );
  const first = firstWheel(lexicon);
  const isFirst = ({ letters }: Wheel) => letters === sortLetters(first.letters);
  const pools = finders.map((finder, index) => {
    const wanted = plans.filter(({ wheelSize }) => wheelSize === language.smallestWheel + index).length;
    const wheels = finder.find(Math.ceil(wanted * 1.05) + SPARE_WHEELS);
    return new Pool(
      wheels.filter((wheel) => !isFirst(wheel)),
      memory,
    );
  });

  const make = (plan: LevelPlan): Puzzle => {
    const pool = pools[plan.wheelSize - language.smallestWheel]!;
    for (const wheel of plan.number === 0 ? [first] : pool.list(plan)) {
      const puzzle = buildPuzzle(lexicon, wheel, plan, memory, random);
      if (!puzzle) continue;
      pool.use(wheel);
      return puzzle;
    }
    throw new Error(`${language.code}: no wheel of ${plan.wheelSize} letters for level ${plan.number}`);
  };
  for (let start = 0; start < plans.length; start += LEVELS_PER_EPISODE) {
    yield plans.slice(start, start + LEVELS_PER_EPISODE).map(make);
  }
}
