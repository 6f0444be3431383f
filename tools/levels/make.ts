/**
 * Makes the levels of `content/levels/` from the word lists beside them: `npm run levels`, or only some languages with
 * `npm run levels fr it`. Levels that are there stay as long as the lists and the rules allow; to have all of them made
 * anew, empty the files `levels.txt` and `packs.txt` first. Players in the middle of a level that has changed begin it
 * again, and keep what it has earned.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { checkLevel } from './checkLevel';
import { Lexicon } from './Lexicon';
import { LANGUAGES, type LanguageCode } from './languages';
import { makeEpisodes } from './makeEpisodes';
import { formatEpisodes, formatPacks, formatPuzzle, parseEpisodes, parsePacks } from './puzzle';
import { makeSpecialPacks } from './specialPacks';
import { type PackedLevel, unfoldLevel, unfoldSpecial } from './unfold';
import { pathOf } from './wordLists';

function check(levels: readonly PackedLevel[], name: string): void {
  for (const [number, level] of levels.entries()) {
    const faults = checkLevel(level);
    if (faults.length) throw new Error(`${name}, level ${number + 1}: ${faults.join('; ')}`);
  }
}

function make(code: LanguageCode): void {
  const lexicon = Lexicon.read(code);
  const stored = parseEpisodes(readFileSync(pathOf(code, 'levels'), 'utf8'));
  const episodes = [...makeEpisodes(lexicon, stored)];
  const levels = episodes.flat().map((puzzle, number) => unfoldLevel(puzzle, number, lexicon));
  check(levels, code);
  const packs = makeSpecialPacks(lexicon, episodes, parsePacks(readFileSync(pathOf(code, 'packs'), 'utf8')));
  for (const [name, puzzles] of packs) {
    const special = puzzles.map((puzzle) => unfoldSpecial(puzzle, lexicon));
    check(special, `${code}, pack "${name}"`);
  }
  writeFileSync(pathOf(code, 'levels'), formatEpisodes(episodes));
  writeFileSync(pathOf(code, 'packs'), formatPacks(packs));
  const former = new Set(stored.flat().map(formatPuzzle));
  const changed = episodes
    .flat()
    .flatMap((puzzle, number) => (former.has(formatPuzzle(puzzle)) ? [] : number + 1));
  const whole = levels.filter(({ words, base }) => words.some((word) => word.length === base.length)).length;
  const percent = Math.round((whole / levels.length) * 100);
  console.log(`${code}: ${levels.length} levels, ${percent} % with a word that uses every letter`);
  if (changed.length) console.log(`  Made anew: ${changed.join(' ')}`);
}

const codes = Object.keys(LANGUAGES) as LanguageCode[];
const unknown = process.argv.slice(2).filter((code) => !(code in LANGUAGES));
if (unknown.length) throw new Error(`Unknown language ${unknown.join()}. Known: ${codes.join(', ')}`);

const wanted = process.argv.slice(2) as LanguageCode[];
if (wanted.length === 1) {
  make(wanted[0]!);
} else {
  // A language takes a minute or two and has nothing to do with the others.
  const makers = (wanted.length ? wanted : codes).map((code) => fork(fileURLToPath(import.meta.url), [code]));
  const ends = await Promise.all(makers.map((maker) => once(maker, 'exit')));
  if (ends.some(([exitCode]) => exitCode !== 0)) process.exitCode = 1;
}
