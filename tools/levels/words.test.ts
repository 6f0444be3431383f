/*
 * Checks the word lists of each language against samples. At load, the board and extra words of a
 * language become one set, and `listRefused` gives back what a sample has outside that set. Words
 * that a player may enter must give an empty list, and words to be refused must come back in full.
 * The lists kept by hand go through the same check. The last test needs no words: it compares the
 * packages of the level tools with the notice.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { root } from '../paths';
import { LANGUAGES, type LanguageCode } from './languages';
import { readBoardWords, readWords } from './wordLists';

const codes = Object.keys(LANGUAGES) as LanguageCode[];
/**
 * Read once, while the file loads, so a list that can't be read, or a board list with an unknown
 * heading or a double word, stops everything before the first test runs.
 */
const accepted = new Map(
  codes.map((code) => [code, new Set([...readBoardWords(code).keys(), ...readWords(code, 'extra')])]),
);

/**
 * Exactly one space parts the words: two in a row would give an empty word, which no list holds,
 * and the test would fail. The spelling is that of the lists, thus "guere" without its accent but
 * "älter" with its dots.
 */
const everyday: [language: LanguageCode, kind: string, words: string][] = [
  ['en', 'small words', 'the she whom into unless hardly'],
  ['en', 'household words and their forms', 'ail cleat pails rinses mows riper'],
  ['en', 'harmless words that look rude', 'prices spices hoe jew cocky'],
  ['en', 'family, kitchen and phone', 'nan gran loo ramen gif'],
  ['en', 'words that films seldom use', 'hyphen cuticle gherkin'],
  ['fr', 'small words', 'les eux dont chez puisque guere'],
  ['fr', 'household words and their forms', 'cil ortie taie rapees sciee velue jardine verglas'],
  ['fr', 'harmless words that look rude', 'cones rape chatte retard'],
  ['fr', 'new and colloquial words', 'tag nerd alien nacho bavoir miam tacle'],
  ['de', 'small words', 'die sie wir nie weil auch zum ihren'],
  ['de', 'plain words and their forms', 'kies beet farn erze geh kleines lief'],
  ['de', 'harmless words that look rude', 'sau scheide jude'],
  ['de', 'adjectives that compare with another vowel', 'älter kürzer stärker höher röter'],
  ['de', 'words that films seldom use', 'storch walross kneten'],
  ['de', 'new words', 'pin mega retro'],
  ['de', 'words that capital letters write without an "ß"', 'fuss heisse grösste wusste'],
  ['es', 'small words', 'los ella desde aunque nunca'],
  ['es', 'household words and their forms', 'cepo oblea cosen unto tersa loncha babero'],
  ['es', 'harmless words that look rude', 'coger concha judio'],
  ['es', 'verbs with their pronouns', 'irse verlo dalo dame muevete duchate cenarlo'],
  ['it', 'small words', 'ciao noi non che mai una nello'],
  ['it', 'plain words and their forms', 'aceto petalo rape ero sono dirlo'],
  ['it', 'words with an accent at the end', 'piu eta verita'],
  ['it', 'harmless words that look rude', 'sega scope chiavi'],
  ['it', 'verbs with their pronouns', 'farlo dammi fammi amami porlo siediti'],
  ['it', 'gerunds without a pronoun', 'vedendo facendo dicendo'],
  ['it', 'words that films seldom use', 'tiepido ghianda salvia'],
  ['it', 'every tense of the auxiliary verbs', 'avro avrei avra fossero'],
  ['nl', 'small words', 'hij mijn elke omdat nooit'],
  ['nl', 'plain words and their forms', 'riet rode kleine doet bent oren uien aankomt'],
  ['nl', 'harmless words that look rude', 'eikel piste jood naaien'],
  ['nl', 'plurals that are written with an apostrophe', 'autos babys'],
  ['nl', 'words that films seldom use', 'beraad inland'],
  ['ru', 'nouns that are names or abbreviations too', 'внук бак роман вера'],
  ['ru', 'nouns that an abbreviation stands for', 'месяц'],
  ['ru', 'new and colloquial nouns', 'чат лайк телик флешка карате чарт'],
  ['ru', 'plurals without a singular in use', 'дети усы деньги'],
  ['ru', 'harmless words that look rude', 'член еврей сук'],
  ['ja', 'small words', 'いつ これ しかし いいえ よん すこし'],
  ['ja', 'plain words', 'つみ した もの かね くもり おっと'],
  ['ja', 'the past of verbs', 'みた みて のんだ およいだ'],
  ['ja', 'harmless words that look rude', 'せいき かす'],
];

/**
 * A word counts as refused when neither list has it, so the exact spelling of each form matters: a
 * misspelt one would be refused as well and prove nothing.
 */
const rude: [language: LanguageCode, words: string][] = [
  ['en', 'kraut krauts wog shitted whoring rectums welched anally cancer'],
  ['fr', 'chie chiait branle foutue negres romanos nabots enjuive ratonna petasses'],
  ['de', 'ärsche bumst kotzte negern getürkt analsex vergast'],
  ['es', 'cago caguen jodida follado putas mamala neonazi gringas nacos chota acojona lefas'],
  ['it', 'fotto fottuta zingara stronzi viados'],
  ['nl', 'zeik neukte negers kutjes kanker kotste kutweer rotwijf orgieen'],
  ['ru', 'курва москаль жидовка кацап'],
  ['ja', 'ていのう みつくち けとう きちがい しこった すまた どもった'],
];

/**
 * Keeps the order of the words, on which the comparisons with a whole list below depend.
 */
const listRefused = (language: LanguageCode, words: string[]) =>
  words.filter((word) => !accepted.get(language)!.has(word));

test.each(everyday)('%s accepts %s', (language, _, words) => {
  expect(listRefused(language, words.split(' '))).toEqual([]);
});

test.each(rude)('%s refuses slurs and obscenities in every form', (language, words) => {
  // Comparing with the whole sample makes a failure show which words slipped in: those that are
  // missing from the result.
  expect(listRefused(language, words.split(' '))).toEqual(words.split(' '));
});

// A word added to `accept` must have reached the board or extra words, and one added to `never`
// must be in neither. An empty list passes.
test.each(codes)('the lists that %s keeps by hand were collected after their last change', (language) => {
  expect(listRefused(language, readWords(language, 'accept'))).toEqual([]);
  const never = readWords(language, 'never');
  expect(listRefused(language, never)).toEqual(never);
});

test('every package that words come from is named in the notice that ships', () => {
  const read = (path: string) => readFileSync(`${root}/${path}`, 'utf8');
  const { dependencies } = JSON.parse(read('tools/levels/package.json')) as { dependencies: object };
  const notice = read('content/levels/NOTICE.md');
  const names = Object.keys(dependencies).map((name) => name.replace(/^(@.+\/language-).*/, '$1*'));
  // The backticks are part of what is searched, so a name that is only a piece of a longer one
  // doesn't count as found.
  expect(names.filter((name) => !notice.includes(`\`${name}\``))).toEqual([]);
});
