export type LanguageCode = 'en' | 'fr' | 'ru' | 'de' | 'es' | 'it' | 'ja' | 'nl';

export interface Language {
  code: LanguageCode;
  episodes: number;
  /** Letters as they stand on a wheel: accents are folded as in printed crosswords of the language. */
  alphabet: RegExp;
  /** Letters of the shortest word that is accepted. */
  shortestWord: number;
  /** A kana says more than a letter: Japanese wheels are one smaller. */
  smallestWheel: number;
  /** Beyond this a wheel is hard to read and a board too wide for a phone. */
  biggestWheel: number;
  /** From this level on, counted from 0, a board has four words or more. */
  fourWordsFrom: number;
  /** A board may have so many words fewer than planned. More saves scarce whole wheels, but lets the end get easy. */
  missingWords: number;
  /** Letters whose wheels all give much the same words, so that only every fourth wheel may hold one. */
  tiringLetters?: RegExp;
  /**
   * The first levels, set by hand as lines of `levels.txt`. The very first is the tutorial: a word of the whole wheel,
   * and two that cross it.
   */
  lessons: string[];
}

const LATIN = {
  alphabet: /^[a-z]+$/,
  shortestWord: 3,
  smallestWheel: 4,
  biggestWheel: 7,
  fourWordsFrom: 30,
  missingWords: 3,
};

export const LANGUAGES: Record<LanguageCode, Language> = {
  en: {
    ...LATIN,
    code: 'en',
    episodes: 350,
    missingWords: 4,
    lessons: ['esat east/..e./tea.', 'trca cat/a../rat/t..', 'lmap lamp/a..a/p..l/...m coins=02,23'],
  },
  fr: { ...LATIN, code: 'fr', episodes: 300, missingWords: 4, lessons: ['notp pont/o..o/t..n'] },
  ru: {
    ...LATIN,
    code: 'ru',
    episodes: 500,
    missingWords: 4,
    alphabet: /^[а-я]+$/,
    lessons: ['солн слон/о..о/н..с'],
  },
  de: { ...LATIN, code: 'de', episodes: 100, alphabet: /^[a-zäöü]+$/, lessons: ['tbor brot/..r./rot.'] },
  es: { ...LATIN, code: 'es', episodes: 100, alphabet: /^[a-zñ]+$/, lessons: ['amro mar./..a./..m./amor'] },
  it: { ...LATIN, code: 'it', episodes: 100, lessons: ['loag lago/.g../gola'] },
  ja: {
    code: 'ja',
    episodes: 100,
    alphabet: /^[ぁ-ん]+$/,
    shortestWord: 2,
    smallestWheel: 3,
    biggestWheel: 6,
    fourWordsFrom: 6,
    missingWords: 4,
    tiringLetters: /[ょゅ]/,
    lessons: ['といけ い.け/とけい/..と'],
  },
  nl: { ...LATIN, code: 'nl', episodes: 100, lessons: ['badl .bad/.a../blad'] },
};

export const LEVELS_PER_EPISODE = 15;
