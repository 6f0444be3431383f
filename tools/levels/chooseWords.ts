import type { Random } from '../random';
import type { LevelPlan } from './curve';
import type { Lexicon } from './Lexicon';
import type { Memory } from './Memory';
import { listAllowedWords, type Wheel } from './wheels';

/** "art" and "arts" on one board are one find, not two. */
function areRelated(a: string, b: string): boolean {
  const [short, long] = a.length < b.length ? [a, b] : [b, a];
  return short.length >= 3 && long.length - short.length <= 2 && long.startsWith(short);
}

/** Long, well known and new to the player come first; a word of the last levels comes last. */
function rankWords(words: readonly string[], lexicon: Lexicon, memory: Memory, random: Random): string[] {
  const rate = (word: string) =>
    Math.min(word.length, 6) * 0.55 -
    lexicon.rarityOf(word) * 0.6 -
    memory.weigh(word) * 1.6 -
    (memory.isRecent(word) ? 100 : 0) +
    random() * 0.8;
  const scores = new Map(words.map((word) => [word, rate(word)]));
  return [...words].sort((a, b) => scores.get(b)! - scores.get(a)!);
}

/** The wheel's main word, one of its shortest, then the best ones that are unlike each other. */
export function chooseWords(
  lexicon: Lexicon,
  wheel: Wheel,
  plan: LevelPlan,
  memory: Memory,
  random: Random,
): { words: string[]; reserve: string[] } {
  const { wordCount, leastWords, recentWords, shortShare } = plan;
  const { shortestWord } = lexicon.language;
  const words = [wheel.mainWord];
  const count = (isCounted: (word: string) => boolean) => words.filter(isCounted).length;
  const isShort = (word: string) => word.length === shortestWord;
  const isRecent = (word: string) => memory.isRecent(word);
  const isNew = (word: string) => !words.some((other) => areRelated(word, other) || word === other);
  const isRarer = (word: string) => lexicon.isRarer(word);
  const hasRoomFor = (word: string) => !isRarer(word) || count(isRarer) < plan.rarerWords;
  const isWelcome = (word: string) =>
    isNew(word) &&
    hasRoomFor(word) &&
    // Rather a smaller board than a word that has just been found.
    (!isRecent(word) || (words.length < leastWords && count(isRecent) < recentWords)) &&
    (!isShort(word) || count(isShort) < Math.ceil(wordCount * shortShare)) &&
    memory.countShared([...words, word]) <= wordCount / 2;

  const ranked = rankWords(listAllowedWords(wheel, plan), lexicon, memory, random);
  const shortest = ranked.find((word) => word.length === wheel.shortestWord && isWelcome(word));
  if (shortest) words.push(shortest);
  for (const word of ranked) if (words.length < wordCount && isWelcome(word)) words.push(word);
  // A wheel with few long words makes a smaller board, not one of hardly anything but short words.
  for (const word of words.filter(isShort).reverse()) {
    if (count(isShort) > words.length * shortShare && words.length > leastWords)
      words.splice(words.indexOf(word), 1);
  }
  return { words, reserve: ranked.filter((word) => isNew(word) && !isRecent(word) && hasRoomFor(word)) };
}
