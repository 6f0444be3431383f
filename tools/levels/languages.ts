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
  /** Fewer words seldom have the letters that the first race of the score bar wants. */
  raceWords: number;
  /** A board may have so many words fewer than planned. More saves scarce whole wheels, but lets the end get easy. */
  missingWords: number;
  /** Letters whose wheels all give much the same words, so that only every fourth wheel may hold one. */
  tiringLetters?: RegExp;
  /**
   * The first levels, set by hand as lines of `levels.txt`. The very first is the tutorial: a word of the whole wheel,
   * and two that cross it. From the fourth on there are races, which want more letters.
   */
  lessons: string[];
}

const LATIN = {
  alphabet: /^[a-z]+$/,
  shortestWord: 3,
  smallestWheel: 4,
  biggestWheel: 7,
  raceWords: 4,
  missingWords: 3,
};

export const LANGUAGES: Record<LanguageCode, Language> = {
  en: {
    ...LATIN,
    code: 'en',
    episodes: 350,
    missingWords: 4,
    lessons: [
      'esat east/..e./tea.',
      'trca cat/a../rat/t..',
      'lmap lamp/a..a/p..l/...m coins=02,23',
      'rhaic ..h.../chair./a.i.../r.rich coins=13,22',
      'vdrie ..ride/r...i./e...v./drive. coins=33,24',
      'rasmt smart/t.r.r/a.t.a/r...m coins=01,10',
    ],
  },
  fr: {
    ...LATIN,
    code: 'fr',
    episodes: 300,
    missingWords: 4,
    lessons: [
      'notp pont/o..o/t..n',
      'liem .lime/..l../miel.',
      'onil .l.l/.o.i/lion coins=22',
      'espau pause/e..e./a.eau/u..u. coins=02,20',
      'pialn ....p./a.plan/i...i./lapin. coins=13,33',
      'avnio .avion/..a.v./..i.n./vin.i. coins=22,01',
    ],
  },
  ru: {
    ...LATIN,
    code: 'ru',
    episodes: 500,
    missingWords: 4,
    alphabet: /^[а-я]+$/,
    lessons: [
      'солн слон/о..о/н..с',
      'рдуа .руда/...а./удар.',
      'ркаб брак/а..р/р..а/...б coins=01,23',
      'онтба тон.б/..о.а/батон/..а.т coins=23,04',
      'отпрс ..спорт/...о.о./...с.т./рост... coins=13,02',
      'таиск ..с.а/такси/..а.с/кит.т coins=34,22',
    ],
  },
  de: {
    ...LATIN,
    code: 'de',
    episodes: 100,
    alphabet: /^[a-zäöü]+$/,
    lessons: [
      'tbor brot/..r./rot.',
      'ribe .brei/.e.../bier.',
      'taem t.../e..a/atem/m..t coins=30,22',
      'ienlk ..k.k/klein/..i.i/ein.e coins=22,13',
      'laebg gabel./e..g../l.lage/...l.. coins=33,24',
      'aplem lampe/...a./.mal./...m./ampel coins=42,01',
    ],
  },
  es: {
    ...LATIN,
    code: 'es',
    episodes: 100,
    alphabet: /^[a-zñ]+$/,
    lessons: [
      'amro mar./..a./..m./amor',
      'oicr rico../...i../..crio',
      'ocba c.../a.o./boca/o.a. coins=30,23',
      'boosl oso.l/.o..o/.l..b/bolso coins=11,30',
      'ifrto ..frito/...i.i./...t.o./frio... coins=13,06',
      'invao .novia/v..i../i..n../avion. coins=34,04',
    ],
  },
  it: {
    ...LATIN,
    code: 'it',
    episodes: 100,
    lessons: [
      'loag lago/.g../gola',
      'meat tema/..e./.eta/..a.',
      'oarm orma/.a../.m../.ora coins=03,11',
      'nnpea ape.p/.a..e/.n..n/penna coins=14,30',
      'acsco .sacco/o...a./casco./a...s. coins=01,34',
      'aemcr ..c.m/crema/..r.r/era.e coins=13,22',
    ],
  },
  ja: {
    code: 'ja',
    episodes: 100,
    alphabet: /^[ぁ-ん]+$/,
    shortestWord: 2,
    smallestWheel: 3,
    biggestWheel: 6,
    raceWords: 7,
    missingWords: 4,
    tiringLetters: /[ょゅ]/,
    lessons: [
      'といけ い.け/とけい/..と',
      'くろふ ..ふろく/ふくろ..',
      'いかせ せかい./..かい coins=01',
      'けいんか ..かんけい/いけん.い./け...か./...けんか coins=03,11',
      'かおつい .か...お./いつか.つかい/..つ.い../..おつかい. coins=35,10 open=32',
      'かたたいあ ..た..た/.あたたかい/か.か.た./たかい.い. coins=22,13',
    ],
  },
  nl: {
    ...LATIN,
    code: 'nl',
    episodes: 100,
    lessons: [
      'badl .bad/.a../blad',
      'gele ..egel/...e../geel..',
      'arap ..r./paar/..a./aap. coins=10,22',
      'fuirt fruit/.u..r/uit.u/.t..i coins=34,02',
      'nlkei l.kei/i.n../n.i../klein coins=00,31',
      'otprs ..p.s/sport/..s.o/pot.p coins=10,02',
    ],
  },
};

export const LEVELS_PER_EPISODE = 15;
