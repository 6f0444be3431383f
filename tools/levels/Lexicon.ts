import { LANGUAGES, type Language, type LanguageCode } from './languages';
import { sortLetters } from './letters';
import { readBoardWords, readWords, type Section } from './wordLists';

const RARITY: Record<Section, number> = { everyday: 0, common: 1, rarer: 2.5 };

/** All words of a language, grouped so that a wheel finds its words at once. */
export class Lexicon {
  private readonly groups = new Map<string, string[]>();

  constructor(
    readonly language: Language,
    /** Words that may stand on a board; all others are only accepted. */
    readonly boardWords: ReadonlyMap<string, Section>,
    readonly extraWords: readonly string[],
    /** They are neither accepted nor shown. */
    readonly rudeWords: readonly string[] = [],
  ) {
    for (const word of new Set([...boardWords.keys(), ...extraWords])) {
      const letters = sortLetters(word);
      const group = this.groups.get(letters);
      if (group) group.push(word);
      else this.groups.set(letters, [word]);
    }
  }

  static read(code: LanguageCode): Lexicon {
    return new Lexicon(
      LANGUAGES[code],
      readBoardWords(code),
      readWords(code, 'extra'),
      readWords(code, 'blocked'),
    );
  }

  /** How much harder a word of the board list is to think of than one that a child uses. */
  rarityOf(word: string): number {
    return RARITY[this.boardWords.get(word)!];
  }

  isRarer(word: string): boolean {
    return this.boardWords.get(word) === 'rarer';
  }

  /** Every word that the letters spell: one look-up for each different choice of letters. */
  spell(letters: string): string[] {
    const sorted = sortLetters(letters);
    const choices = new Set<string>();
    for (let chosen = 1; chosen < 1 << sorted.length; chosen++) {
      let choice = '';
      for (let index = 0; index < sorted.length; index++) if ((chosen >> index) & 1) choice += sorted[index];
      if (choice.length >= this.language.shortestWord) choices.add(choice);
    }
    return [...choices].flatMap((choice) => this.groups.get(choice) ?? []);
  }
}
