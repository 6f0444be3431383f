/**
 * Writes `content/levels/<language>/extra.txt`: what a player may enter although it stands on no board. These are the
 * valid words that people were seen to use, less the rude ones. Needs the packages of this folder: `npm install` here.
 */
import { writeFileSync } from 'node:fs';
import { isRude } from '../isRude';
import { LANGUAGES, type Language, type LanguageCode, WHEEL_SIZES } from '../languages';
import { formatWords, pathOf, readBoardWords } from '../wordLists';
import { foldLetters } from './foldLetters';
import { readJapanese } from './japaneseWords';
import { VALID_WORDS } from './latinWords';
import { readRudeWords } from './rudeWords';
import { readRussian } from './russianWords';
import { readSeenWords } from './seenWords';

async function readValidWords({ code, alphabet }: Language): Promise<Iterable<string>> {
  if (code === 'ja') return readJapanese();
  const seen = readSeenWords(code);
  if (code === 'ru') return readRussian(seen);
  // Some lists have lost their accents, so words are compared without.
  const seenLetters = new Set([...seen].map((word) => foldLetters(word, code)));
  return [...VALID_WORDS[code]()].filter((word) => {
    // An Italian word with an accent at its end would look wrong without it.
    if (code === 'it' && !alphabet.test(word)) return false;
    return seenLetters.has(foldLetters(word, code));
  });
}

async function collect(language: Language): Promise<void> {
  const { code, alphabet, shortestWord, smallestWheel } = language;
  const boardWords = readBoardWords(code);
  const rude = await readRudeWords(code);
  const longest = smallestWheel + WHEEL_SIZES - 1;
  const extra = new Set<string>();
  for (const raw of await readValidWords(language)) {
    const word = foldLetters(raw, code);
    const fits = alphabet.test(word) && word.length >= shortestWord && word.length <= longest;
    if (fits && !boardWords.has(word) && !isRude(word, rude, code)) extra.add(word);
  }
  writeFileSync(pathOf(code, 'extra'), formatWords(extra));
  console.log(`${code}: ${extra.size} extra words`);
}

const wanted = process.argv.slice(2) as LanguageCode[];
for (const code of wanted.length ? wanted : (Object.keys(LANGUAGES) as LanguageCode[])) {
  await collect(LANGUAGES[code]);
}
