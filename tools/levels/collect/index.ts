/**
 * Writes `extra.txt` and `blocked.txt` of `content/levels/<language>/`: what a player may enter although it stands on
 * no board, and what is rude. Prints the board words that deserve a second look. What it needs installed is told in
 * `content/levels/README.md`.
 */
import { writeFileSync } from 'node:fs';
import { LANGUAGES, type Language, type LanguageCode } from '../languages';
import { formatWords, pathOf, readBoardWords, readWords } from '../wordLists';
import type { Dictionary } from './Dictionary';
import { doubtBoard } from './doubtBoard';
import { readJapanese } from './japaneseWords';
import { readEnglish } from './listedWords';
import { readRudeWords } from './rudeWords';
import { readRussian } from './russianWords';
import { readSeenWords } from './seenWords';
import { readDutch, readFrench, readSpanish } from './spelledWords';
import { readGerman, readItalian } from './tabledWords';

const DICTIONARIES: Record<LanguageCode, (seen: ReadonlySet<string>) => Dictionary | Promise<Dictionary>> = {
  en: readEnglish,
  fr: readFrench,
  es: readSpanish,
  de: readGerman,
  it: readItalian,
  nl: readDutch,
  ru: readRussian,
  ja: readJapanese,
};

/** Most words of these dictionaries are out of use, or several words in a row. */
const FULL_OF_ODDITIES: readonly LanguageCode[] = ['ru', 'ja'];

/**
 * An odd word that is accepted costs a cookie, an everyday word that is refused costs a review. So every word is
 * accepted. Of a dictionary full of oddities it is every short word, and a longer one, in all its forms, as soon as
 * people were seen to use it.
 */
function* listAccepted(dictionary: Dictionary, seen: ReadonlySet<string>, longestShortWord: number) {
  for (const word of dictionary.words) {
    if (seen.has(word) || dictionary.commonWords.has(word)) yield* dictionary.listForms(word);
    else if (word.length <= longestShortWord) yield word;
  }
}

async function collect({ code, alphabet, shortestWord, biggestWheel }: Language): Promise<void> {
  const board = readBoardWords(code);
  const byHand = new Set([...board.keys(), ...readWords(code, 'accept')]);
  const ranks = await readSeenWords(code);
  const seen = new Set([...ranks.keys(), ...byHand]);
  const dictionary = await DICTIONARIES[code](seen);
  const rude = await readRudeWords(code, dictionary, byHand);
  const fits = (word: string) =>
    alphabet.test(word) && word.length >= shortestWord && word.length <= biggestWheel;
  // Five letters or three kana.
  const longestShortWord = FULL_OF_ODDITIES.includes(code) ? 2 * shortestWord - 1 : biggestWheel;
  const accepted = new Set([...byHand, ...listAccepted(dictionary, seen, longestShortWord)]);
  const extra = [...accepted].filter((word) => fits(word) && !board.has(word) && !rude.has(word));
  const blocked = [...rude].filter(fits);
  writeFileSync(pathOf(code, 'extra'), formatWords(extra));
  writeFileSync(pathOf(code, 'blocked'), formatWords(blocked));

  console.log(`${code}: ${extra.length} extra words, ${blocked.length} blocked ones`);
  for (const [reason, words] of Object.entries(doubtBoard(code, board, dictionary, ranks))) {
    if (words.length) console.log(`  On the board but ${reason}: ${words.join(' ')}`);
  }
}

const wanted = process.argv.slice(2) as LanguageCode[];
for (const code of wanted.length ? wanted : (Object.keys(LANGUAGES) as LanguageCode[])) {
  await collect(LANGUAGES[code]);
}
