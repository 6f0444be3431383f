import type { Lexicon } from './Lexicon';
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

const sortLetters = (letters: string) => [...letters].sort().join('');
const average = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length;

/** On the smallest wheels three words are a level; a word that uses every letter makes up for a missing one. */
function leastWords(letters: string, mainWord: string): number {
  if (letters.length <= 4) return 3;
  return letters.length === 5 || letters.length === mainWord.length ? 4 : 5;
}

function judgeWheel(lexicon: Lexicon, letters: string, mainWord: string): Wheel | undefined {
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
      (mainWord.length === letters.length ? 8 : 0) +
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

/**
 * The most charming wheels of one size, the easiest first. A word that uses every letter is the nicest find, but no
 * language has enough of them: the rest are words that are one letter shorter, and the letter that fits them best.
 */
export function findWheels(lexicon: Lexicon, size: number, amount: number): Wheel[] {
  const found: Wheel[] = [];
  const taken = new Set<string>();
  const add = (letters: string, mainWord: string) => {
    const sorted = sortLetters(letters);
    if (taken.has(sorted)) return;
    taken.add(sorted);
    const wheel = judgeWheel(lexicon, sorted, mainWord);
    if (wheel) found.push(wheel);
  };
  const words = [...lexicon.boardWords.keys()];
  for (const word of words) if (word.length === size) add(word, word);

  const alphabet = [...new Set(words.join(''))].sort();
  const shorter = words.filter((word) => word.length === size - 1 && size > lexicon.language.smallestWheel);
  // Half as many again as wanted leave a choice. Each round gives every word one more letter.
  for (let round = 0; round < 6 && found.length < amount * 1.5; round++) {
    for (const word of shorter) {
      const letter = findNewLetter(lexicon, word, alphabet, (letters) => taken.has(sortLetters(letters)));
      if (letter) add(word + letter, word);
      if (found.length >= amount * 1.5) break;
    }
  }
  return found
    .sort((a, b) => b.charm - a.charm)
    .slice(0, amount)
    .sort((a, b) => a.effort - b.effort);
}
