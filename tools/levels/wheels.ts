import type { LevelPlan } from './curve';
import type { Lexicon } from './Lexicon';
import { sortLetters } from './letters';

export interface Wheel {
  letters: string;
  /** The longest word that everyone knows; on a whole wheel it uses every letter. */
  mainWord: string;
  boardWords: string[];
  /** Those of them that everyone uses. */
  easyWords: string[];
  /** Letters of the shortest word that is accepted. */
  shortestWord: number;
  /** Grows with the time that a player needs. */
  effort: number;
  /** Grows with the pleasure: long words and everyday words. */
  charm: number;
}

export const listAllowedWords = (wheel: Wheel, plan: LevelPlan) =>
  plan.rarerWords ? wheel.boardWords : wheel.easyWords;

const average = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length;

/** Fewer words make no level of any plan: the smallest wheels serve the lessons, the biggest the later levels. */
const LEAST_WORDS = [3, 4, 5, 6];

function judgeWheel(lexicon: Lexicon, letters: string, mainWord: string): Wheel | undefined {
  // With three equal letters a player can't tell which one is meant to be joined.
  if (/(.)\1\1/.test(letters)) return undefined;
  const { language } = lexicon;
  const accepted = lexicon.spell(letters);
  const boardWords = accepted.filter((word) => lexicon.boardWords.has(word));
  if (boardWords.length < LEAST_WORDS[letters.length - language.smallestWheel]!) return undefined;
  // The game calls a word too short when the board has none as short.
  const shortestWord = Math.min(...accepted.map((word) => word.length));
  if (!boardWords.some((word) => word.length === shortestWord)) return undefined;

  const rarity = average(boardWords.map((word) => lexicon.rarityOf(word)));
  const longWords = boardWords.filter((word) => word.length > language.shortestWord).length;
  // Words that are accepted without being on the board lead a player astray.
  const astray = 1 - boardWords.length / accepted.length;
  return {
    letters,
    mainWord,
    boardWords,
    easyWords: boardWords.filter((word) => !lexicon.isRarer(word)),
    shortestWord,
    effort: lexicon.rarityOf(mainWord) + rarity * 1.2 + astray * 1.5 + Math.min(boardWords.length, 20) * 0.09,
    charm: Math.min(longWords, 9) + Math.min(boardWords.length, 12) * 0.5 - rarity * 2,
  };
}

/** The wheels of one size, each set of letters once. */
export class WheelFinder {
  private readonly taken = new Set<string>();
  private readonly words: string[];
  /** They have a word that uses every letter, which is the nicest find. */
  readonly whole: Wheel[];

  constructor(
    private readonly lexicon: Lexicon,
    private readonly size: number,
  ) {
    this.words = [...lexicon.boardWords.keys()];
    this.whole = this.words.flatMap((word) => (word.length === size && this.take(word, word)) || []);
  }

  private take(letters: string, mainWord: string): Wheel | undefined {
    const sorted = sortLetters(letters);
    if (this.taken.has(sorted)) return undefined;
    this.taken.add(sorted);
    return judgeWheel(this.lexicon, sorted, mainWord);
  }

  /** For when there are too few whole wheels: a word that is one letter shorter, and a letter that fits it well. */
  findPadded(amount: number): Wheel[] {
    const alphabet = [...new Set(this.words.join(''))].sort();
    // Every word gets its best letter before any gets its second best, so that the main words vary.
    const rated = this.words
      .filter((word) => word.length === this.size - 1)
      .flatMap((word) =>
        alphabet
          .flatMap((letter) => (!word.includes(letter) && this.take(word + letter, word)) || [])
          .sort((a, b) => b.charm - a.charm)
          .map((wheel, place) => ({ wheel, rating: wheel.charm - place * 2 })),
      );
    return rated
      .sort((a, b) => b.rating - a.rating)
      .slice(0, amount)
      .map(({ wheel }) => wheel);
  }
}
