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
  /** The first level is the tutorial and set by hand: a word of the whole wheel, and two that cross it. */
  firstWords: [string, string, string];
}

const LATIN = { alphabet: /^[a-z]+$/, shortestWord: 3, smallestWheel: 4 };

export const LANGUAGES: Record<LanguageCode, Language> = {
  en: { ...LATIN, code: 'en', episodes: 350, firstWords: ['east', 'sea', 'tea'] },
  fr: { ...LATIN, code: 'fr', episodes: 300, firstWords: ['pont', 'pot', 'ton'] },
  ru: { ...LATIN, code: 'ru', episodes: 500, alphabet: /^[а-я]+$/, firstWords: ['слон', 'нос', 'сон'] },
  de: { ...LATIN, code: 'de', episodes: 100, alphabet: /^[a-zäöü]+$/, firstWords: ['brot', 'rot', 'ort'] },
  es: { ...LATIN, code: 'es', episodes: 100, alphabet: /^[a-zñ]+$/, firstWords: ['amor', 'mar', 'ramo'] },
  it: { ...LATIN, code: 'it', episodes: 100, firstWords: ['lago', 'gola', 'ago'] },
  ja: {
    code: 'ja',
    episodes: 100,
    alphabet: /^[ぁ-ん]+$/,
    shortestWord: 2,
    smallestWheel: 3,
    firstWords: ['とけい', 'けいと', 'いと'],
  },
  nl: { ...LATIN, code: 'nl', episodes: 100, firstWords: ['blad', 'bal', 'bad'] },
};

/** Beyond this a wheel is hard to read and a board too wide for a phone. */
export const WHEEL_SIZES = 4;

export const LEVELS_PER_EPISODE = 15;
