import type { Lexicon } from './Lexicon';
import { sortLetters } from './letters';
import { RARITY } from './rarity';

export interface Wheel {
  letters: string;
  /** The longest word that everyone knows; on most wheels it uses every letter. */
  mainWord: string;
  boardWords: string[];
  /** Grows with the time that a player needs. */
  effort: number;
  /** Grows with the pleasure: long words, everyday words, one that uses every letter. */
  charm: number;
}

const average = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length;

/** On the smallest wheels three words are a level; a word that uses every letter makes up for a missing one. */
function leastWords(letters: string, mainWord: string): number {
  if (letters.length <= 4) return 3;
  return letters.length === 5 || letters.length === mainWord.length ? 4 : 5;
}

function judgeWheel(lexicon: Lexicon, letters: string, mainWord: string): Wheel | undefined {
  // With three equal letters a player can't tell which one is meant to be joined.
  if (/(.)\1\1/.test(letters)) return undefined;
  const accepted = lexicon.spell(letters);
  const boardWords = accepted.filter((word) => lexicon.boardWords.has(word));
  if (boardWords.length < leastWords(letters, mainWord)) return undefined;
  const rarityOf = (word: string) => RARITY[lexicon.boardWords.get(word)!];
  const rarity = average(boardWords.map(rarityOf));
  const everyday = boardWords.filter((word) => rarityOf(word) === 0).length;
  const longWords = boardWords.filter((word) => word.length > lexicon.language.shortestWord).length;
  // Words that are accepted without being on the board lead a player astray.
  const astray = 1 - boardWords.length / accepted.length;
  return {
    letters,
    mainWord,
    boardWords,
    effort: rarityOf(mainWord) + rarity * 1.2 + astray * 1.5 - Math.min(boardWords.length, 15) * 0.06,
    charm:
      (mainWord.length === letters.length ? 11 : 0) +
      Math.min(longWords, 9) +
      (everyday / boardWords.length) * 5 +
      Math.min(boardWords.length, 12) * 0.5 -
      rarityOf(mainWord) * 0.5,
  };
}

/** The letter that lets most new words be spelled, when it is worth one more place on the wheel. */
function findNewLetter(
  lexicon: Lexicon,
  word: string,
  alphabet: string[],
  isTaken: (letters: string) => boolean,
) {
  let best: string | undefined;
  let most = 3;
  for (const letter of alphabet) {
    if (word.includes(letter) || isTaken(word + letter)) continue;
    let gain = 0;
    for (const spelled of lexicon.spell(word + letter)) {
      if (spelled.includes(letter) && lexicon.boardWords.has(spelled)) gain += spelled.length - 2;
    }
    if (gain > most) {
      most = gain;
      best = letter;
    }
  }
  return best;
}

const byCharm = (a: Wheel, b: Wheel) => b.charm - a.charm;

/** The wheels of one size; the most charming ones first. */
export class WheelFinder {
  private readonly taken = new Set<string>();
  private readonly words: string[];
  private readonly found: Wheel[] = [];
  /** So many have a word that uses every letter, which is the nicest find. */
  readonly wholeWords: number;

  constructor(
    private readonly lexicon: Lexicon,
    private readonly size: number,
  ) {
    this.words = [...lexicon.boardWords.keys()];
    for (const word of this.words) if (word.length === size) this.add(word, word);
    this.wholeWords = this.found.length;
  }

  private add(letters: string, mainWord: string): void {
    const sorted = sortLetters(letters);
    if (this.taken.has(sorted)) return;
    this.taken.add(sorted);
    const wheel = judgeWheel(this.lexicon, sorted, mainWord);
    if (wheel) this.found.push(wheel);
  }

  /**
   * When there are too few such words, others follow: a word that is one letter shorter, and the letter that fits it
   * best. Half as many again as wanted leave a choice.
   */
  private addPadded(amount: number): void {
    const alphabet = [...new Set(this.words.join(''))].sort();
    const isTaken = (letters: string) => this.taken.has(sortLetters(letters));
    const shorter = this.words.filter((word) => word.length === this.size - 1);
    // Each round gives every word one more letter.
    for (let round = 0; round < 6; round++) {
      for (const word of shorter) {
        if (this.found.length >= amount * 1.5) return;
        const letter = findNewLetter(this.lexicon, word, alphabet, isTaken);
        if (letter) this.add(word + letter, word);
      }
    }
  }

  find(amount: number): Wheel[] {
    if (this.found.length < amount) this.addPadded(amount);
    return this.found.sort(byCharm).slice(0, amount);
  }
}
