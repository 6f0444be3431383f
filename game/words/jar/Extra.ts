import { bundles } from '../../bundles/catalogue';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { unique } from '../../core/lists';
import { levels, vandrel } from '../../vandrel';
import { STATUSES } from '../statuses';

const LONG_WORD = 7;

/** For the goals that count words. */
export function announceWord(word: string, extra?: true): void {
  const record = { letters: unique([...word]), long: word.length >= LONG_WORD };
  vandrel.eventBus.trigger('discover_word', extra ? { ...record, extra } : record);
}

/** A language may bring one list of extra words for all its levels, in place of each level's own. */
export function readExtraDictionary(): string[] | undefined {
  const dictionary = bundles[`extra_${vandrel.settings.language}`]?.jsons.extra_dictionary_json;
  return dictionary && Object.keys(dictionary.getJson<object>());
}

/** Valid words that have no place on the board. Each new one is a cookie. */
export class Extra {
  readonly wordsSet: Set<string>;
  readonly foundWordsSet: Set<string>;
  /** Words of an older puzzle: saved again, and never shown. */
  readonly oldFounds: string[];
  /** Called for every new word. */
  onChangedListener: () => void = EMPTY_FUNCTION;

  constructor(words: readonly string[] = [], found: readonly string[] = []) {
    this.wordsSet = new Set(words);
    this.foundWordsSet = new Set(found.filter((word) => this.contains(word)));
    this.oldFounds = found.filter((word) => !this.contains(word));
  }

  /** In the order in which they were found. */
  get foundList(): string[] {
    return [...this.foundWordsSet];
  }

  contains(word: string): boolean {
    return this.wordsSet.has(word);
  }

  analyze(word: string): typeof STATUSES.EXTRA | typeof STATUSES.EXTRA_FOUND {
    return this.foundWordsSet.has(word) ? STATUSES.EXTRA_FOUND : STATUSES.EXTRA;
  }

  discover(word: string): void {
    if (this.foundWordsSet.has(word)) return;
    this.foundWordsSet.add(word);
    this.onChangedListener();
    announceWord(word, true);
    levels.cookieJar.incCounter();
  }

  /** Entered again. */
  wordFound(word: string): void {
    levels.cookieJar.onFoundListener(word);
  }

  /** For the save. */
  getAllFoundWords(): string[] {
    return [...this.oldFounds, ...this.foundWordsSet];
  }
}
