import type { Random } from '../random';
import { FAVOURED_LEVELS, type LevelPlan, MOST_BONUS_WORDS, planLevels, type Tag } from './curve';
import { Lexicon } from './Lexicon';
import { type Language, type LanguageCode, LEVELS_PER_EPISODE } from './languages';
import { PuzzleMaker } from './PuzzleMaker';
import type { Puzzle } from './puzzle';

/** What the levels of a pack are like, from the plans of the whole game. */
type Recipe = (game: readonly LevelPlan[]) => LevelPlan[];

interface Kind {
  tag?: Tag;
  amount?: number;
  choice?: number;
}

/** A picture of a board shall be full: the fullest of so many is taken. */
const PICTURE_CHOICE = 12;

function retag({ wordCount, leastWords, ...plan }: LevelPlan, tag: Tag | undefined): LevelPlan {
  const most = tag === 'bonus' ? MOST_BONUS_WORDS : Number.POSITIVE_INFINITY;
  return { ...plan, tag, wordCount: Math.min(wordCount, most), leastWords: Math.min(leastWords, most) };
}

/** As hard as the levels from this episode on, and all of one kind. */
const like =
  (episode: number, { tag, amount = LEVELS_PER_EPISODE, choice = 1 }: Kind = {}): Recipe =>
  (game) => {
    const first = episode * LEVELS_PER_EPISODE;
    return game.slice(first, first + amount).map((plan) => ({ ...retag(plan, tag), choice }));
  };

const KINDS = [undefined, 'hard', 'bonus'] as const;

/** All kinds of levels in turn, from the easiest to the last. */
const throughTheGame: Recipe = (game) =>
  Array.from({ length: LEVELS_PER_EPISODE }, (_, index) => {
    const first = 2 * LEVELS_PER_EPISODE;
    const place = first + Math.round(((game.length - 1 - first) * index) / (LEVELS_PER_EPISODE - 1));
    return retag(game[place]!, KINDS[index % KINDS.length]);
  });

const EVERYWHERE: Record<string, Recipe> = {
  ads: like(2),
  bonusrounds: like(10, { tag: 'bonus', choice: PICTURE_CHOICE }),
  hard: like(12, { tag: 'hard' }),
  promo: like(6),
  screenshots: like(15, { choice: PICTURE_CHOICE }),
  test: throughTheGame,
};

/** An episode like the others, with their hard levels and the bonus at its end. */
const CUSTOM: Record<string, Recipe> = {
  custom: (game) => game.slice(4 * LEVELS_PER_EPISODE, 5 * LEVELS_PER_EPISODE),
};

const SOMEWHERE: Partial<Record<LanguageCode, Record<string, Recipe>>> = {
  de: CUSTOM,
  es: CUSTOM,
  fr: CUSTOM,
  it: CUSTOM,
  ja: CUSTOM,
  nl: CUSTOM,
  /** One for each day of the longest month. */
  ru: { daily_levels: like(16, { amount: 31 }) },
};

/** A pack of long words only. */
const LONG_WORDS = { name: '-1', language: 'ru', amount: 543, shortestWord: 5, smallestWheel: 6 } as const;

function planLongWords({ biggestWheel }: Language): LevelPlan[] {
  const { amount, smallestWheel } = LONG_WORDS;
  return Array.from({ length: amount }, (_, index) => ({
    // From here on a level rather does without a word of the whole wheel than with another size.
    number: FAVOURED_LEVELS + index,
    wheelSize: index % 4 ? biggestWheel : smallestWheel,
    effort: index / amount,
    wordCount: 4 + Math.round((3 * index) / amount),
    leastWords: 3,
    leastCells: 0,
    isWhole: true,
    shortShare: 1,
    rarerWords: 1 + Math.round((3 * index) / amount),
    recentWords: 0,
    choice: 1,
  }));
}

/** All words that are shorter are unknown to it. */
function keepLongWords({ language, boardWords, extraWords, rudeWords }: Lexicon): Lexicon {
  const { shortestWord, smallestWheel } = LONG_WORDS;
  const isLong = (word: string) => word.length >= shortestWord;
  return new Lexicon(
    { ...language, shortestWord, smallestWheel },
    new Map([...boardWords].filter(([word]) => isLong(word))),
    [...extraWords].filter(isLong),
    rudeWords,
  );
}

/**
 * The packs outside the episodes, by their names: levels for ads, pictures and testers, which no way through the game
 * leads to. Like the episodes, they keep what is stored.
 */
export function makeSpecialPacks(
  lexicon: Lexicon,
  episodes: readonly Puzzle[][],
  stored: ReadonlyMap<string, Puzzle[]> = new Map(),
): Map<string, Puzzle[]> {
  const { code } = lexicon.language;
  const recipes = Object.entries({ ...EVERYWHERE, ...SOMEWHERE[code] });
  const packs = new Map<string, LevelPlan[]>();
  const plan = (language: Language, wholeWords: readonly number[], random: Random) => {
    const game = planLevels(language, wholeWords, random);
    for (const [name, recipe] of recipes) packs.set(name, recipe(game));
    return [...packs.values()].flat();
  };
  // A beginner's boards are well known to whoever makes pictures of the game.
  const known = episodes.slice(0, 20).flat();
  const former = recipes.flatMap(([name]) => stored.get(name) ?? []);
  const maker = new PuzzleMaker(lexicon, 2, plan, former, known);
  let place = 0;
  const made = new Map([...packs].map(([name, plans]) => [name, plans.map(() => maker.make(place++))]));
  if (code !== LONG_WORDS.language) return made;
  const { name } = LONG_WORDS;
  const longWords = new PuzzleMaker(keepLongWords(lexicon), 3, planLongWords, stored.get(name));
  return made.set(
    name,
    longWords.plans.map((_, index) => longWords.make(index)),
  );
}
