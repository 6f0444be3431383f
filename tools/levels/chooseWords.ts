import type { Random } from '../random';
import type { LevelPlan } from './curve';
import type { Lexicon } from './Lexicon';
import { RARITY } from './rarity';
import type { Wheel } from './wheels';

/** Words of the last levels, with the number of times each was on a board. */
export class Memory {
  private readonly levels: (readonly string[])[] = [];
  private readonly counts = new Map<string, number>();

  constructor(private readonly size = 40) {}

  count(word: string): number {
    return this.counts.get(word) ?? 0;
  }

  add(words: readonly string[]): void {
    this.levels.push(words);
    for (const word of words) this.counts.set(word, this.count(word) + 1);
    if (this.levels.length <= this.size) return;
    for (const word of this.levels.shift()!) this.counts.set(word, this.count(word) - 1);
  }
}

/** "art" and "arts" on one board are one find, not two. */
function areRelated(a: string, b: string): boolean {
  const [short, long] = a.length < b.length ? [a, b] : [b, a];
  return short.length >= 3 && long.length - short.length <= 2 && long.startsWith(short);
}

/** The wheel's main word, then words that are long, well known, new to the player and unlike each other. */
export function chooseWords(
  lexicon: Lexicon,
  wheel: Wheel,
  { wordCount, shortestWord }: LevelPlan,
  memory: Memory,
  random: Random,
): { words: string[]; reserve: string[] } {
  const isLongEnough = (word: string) => word.length >= shortestWord;
  const enough = wheel.boardWords.filter(isLongEnough).length >= wordCount;
  const candidates = wheel.boardWords
    .filter((word) => word !== wheel.mainWord && (!enough || isLongEnough(word)))
    .map((word) => {
      const rarity = RARITY[lexicon.boardWords.get(word)!];
      const score =
        Math.min(word.length, 6) * 0.55 - rarity * 0.6 - memory.count(word) * 2.4 + random() * 0.8;
      return { word, score };
    })
    .sort((a, b) => b.score - a.score);

  const words = [wheel.mainWord];
  const reserve: string[] = [];
  let shortWordsLeft = Math.ceil(wordCount * 0.4);
  for (const { word } of candidates) {
    const isShort = word.length === lexicon.language.shortestWord;
    const isWelcome = words.length < wordCount && (!isShort || shortWordsLeft > 0);
    if (isWelcome && !words.some((other) => areRelated(word, other))) {
      words.push(word);
      if (isShort) shortWordsLeft--;
    } else {
      reserve.push(word);
    }
  }
  return { words, reserve: reserve.filter((word) => !words.some((other) => areRelated(word, other))) };
}
