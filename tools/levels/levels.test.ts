/*
 * Checks the stored levels and packs of each language against the word lists and the rules of the
 * curve. Both files are parsed and unfolded once per language, while the tests are being
 * collected, and the tests then only read these shared arrays. Some look at the unfolded levels,
 * others at the stored puzzles, which have the same order, so one index serves for both. Most
 * collect offending levels and expect an empty list. A last test runs the maker itself on a
 * changed copy of the Italian levels.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, test } from 'vitest';
import { checkLevel } from './checkLevel';
import { BEGINNER_LEVELS, countRarerWords, FAVOURED_LEVELS, FIRST_RACE, TAUGHT_LEVELS } from './curve';
import { shareEndedByLetter, shareWon } from './freeLetter';
import { Lexicon } from './Lexicon';
import { LANGUAGES, LEVELS_PER_EPISODE } from './languages';
import { sortLetters } from './letters';
import { areWheelsAlike, drawShape, REMEMBERED_LEVELS, VIVID_LEVELS } from './Memory';
import { makeEpisodes } from './makeEpisodes';
import { canRead } from './orderWheel';
import { formatPuzzle, parseEpisodes, parsePacks, parsePuzzle } from './puzzle';
import { countCells, type PackedLevel, unfoldLevel, unfoldSpecial } from './unfold';
import { pathOf } from './wordLists';

describe.each(Object.values(LANGUAGES))('the stored levels of "$code"', (language) => {
  const { code, episodes, shortestWord, smallestWheel } = language;
  const lexicon = Lexicon.read(code);
  const stored = parseEpisodes(readFileSync(pathOf(code, 'levels'), 'utf8'));
  const levels = stored.flat().map((puzzle, number) => unfoldLevel(puzzle, number, lexicon));
  const packs = parsePacks(readFileSync(pathOf(code, 'packs'), 'utf8'));
  const special = new Map(
    [...packs].map(([name, puzzles]) => [name, puzzles.map((puzzle) => unfoldSpecial(puzzle, lexicon))]),
  );

  test('are complete, sound and all different', () => {
    expect(stored.map((puzzles) => puzzles.length)).toEqual(new Array(episodes).fill(LEVELS_PER_EPISODE));
    const faults = levels.flatMap((level, number) =>
      checkLevel(level).map((fault) => `level ${number + 1}: ${fault}`),
    );
    expect(faults).toEqual([]);
    // Wheels are compared by their sorted letters, so the same letters in another order count as a
    // repeat.
    expect(new Set(levels.map(({ base }) => sortLetters(base))).size).toBe(levels.length);
  });

  test('need only words of the board list, and neither accept nor show a rude one', () => {
    const all = [...levels, ...[...special.values()].flat()];
    const words = new Set(all.flatMap((level) => level.words));
    expect([...words].filter((word) => !lexicon.boardWords.has(word))).toEqual([]);
    const accepted = new Set([...words, ...all.flatMap(({ extra }) => extra ?? [])]);
    const rudeWords = new Set(lexicon.rudeWords);
    expect([...accepted].filter((word) => rudeWords.has(word))).toEqual([]);
    // A lexicon whose words are all rude: `spell` finds those that the letters allow, and
    // `canRead` keeps those that stand in a row round the wheel, in either direction.
    const rude = new Lexicon(language, new Map(), lexicon.rudeWords);
    const showsRude = (wheel: string) => rude.spell(wheel).some((word) => canRead(wheel, word));
    expect(all.map(({ base }) => base).filter(showsRude)).toEqual([]);
  });

  test('outside the episodes are sound, too, and as many as each pack promises', () => {
    const faults = [...special].flatMap(([name, pack]) =>
      pack.flatMap(checkLevel).map((fault) => `${name}: ${fault}`),
    );
    expect(faults).toEqual([]);
    // English has an empty entry of its own, so it does not fall through to the `custom` pack that
    // languages without an entry must have.
    const own = { en: {}, ru: { daily_levels: 31, '-1': 543 } }[code as string] ?? { custom: 15 };
    const everywhere = { ads: 15, bonusrounds: 15, hard: 15, promo: 15, screenshots: 15, test: 15 };
    const amounts = [...special].map(([name, { length }]) => [name, length]);
    expect(Object.fromEntries(amounts)).toEqual({ ...everywhere, ...own });
    // Without a pack "-1" the fallback meets the expectation by itself. With one, its shortest
    // answer must have five letters and its longest seven.
    const lengths = special.get('-1')?.flatMap(({ words }) => words.map((word) => word.length)) ?? [5, 7];
    expect([Math.min(...lengths), Math.max(...lengths)]).toEqual([5, 7]);
  });

  // The callback gets the index from zero, but the result counts from one, so a failure names
  // levels as `make.ts` does.
  const findLevels = (isFaulty: (level: PackedLevel, number: number) => boolean) =>
    levels.flatMap((level, number) => (isFaulty(level, number) ? number + 1 : []));

  test('call no word of the language too short', () => {
    // Whatever the wheel spells must be an answer or an extra word. A larger count from the
    // lexicon means that the level would turn down a word it knows.
    const refuses = ({ base, words, extra = [] }: PackedLevel) =>
      lexicon.spell(base).length > words.length + extra.length;
    expect(findLevels(refuses)).toEqual([]);
  });

  test('share at most half of their answers with a level that the player remembers', () => {
    // The start is held at zero, since a negative one would make `slice` count from the end. Of
    // six answers three may be known from a single earlier level, but not four.
    const repeats = ({ words }: PackedLevel, number: number) =>
      levels
        .slice(Math.max(0, number - REMEMBERED_LEVELS), number)
        .some((other) => words.filter((word) => other.words.includes(word)).length > words.length / 2);
    expect(findLevels(repeats)).toEqual([]);
  });

  test('spare a beginner the rarer words, bring them in slowly, and never get thin afterwards', () => {
    const leavesCurve = ({ words, tag }: PackedLevel, number: number) =>
      words.filter((word) => lexicon.isRarer(word)).length > countRarerWords(number) ||
      (number >= BEGINNER_LEVELS && words.length < (tag === 'hard' ? 7 : 6));
    expect(findLevels(leavesCurve)).toEqual([]);
  });

  test('ask for long words as often as for the shortest', () => {
    const isPoor = ({ words }: PackedLevel, number: number) =>
      number >= TAUGHT_LEVELS &&
      words.filter((word) => word.length === shortestWord).length > words.length / 2;
    expect(findLevels(isPoor)).toEqual([]);
  });

  test('look like none of the last five, and have another wheel', () => {
    // A level without a `field` is drawn from its list of words instead. Either a like shape or a
    // like wheel is enough to fail.
    const looksKnown = ({ words, field = words, base }: PackedLevel, number: number) =>
      levels
        .slice(Math.max(0, number - VIVID_LEVELS), number)
        .some(
          (other) =>
            drawShape(other.field ?? other.words) === drawShape(field) || areWheelsAlike(other.base, base),
        );
    expect(findLevels(looksKnown)).toEqual([]);
  });

  test('are ended by the player, not by the letter of the score bar', () => {
    const first = stored.flat().slice(0, BEGINNER_LEVELS);
    // A bonus level counts as 0 and so passes. For the others the random seed is fixed, so the
    // result is repeatable: at most 29 of the 300 games may end by the letter.
    const shares = first.map((puzzle) => (puzzle.tag === 'bonus' ? 0 : shareEndedByLetter(puzzle)));
    expect(Math.max(...shares)).toBeLessThan(0.1);
  });

  test('show a beginner how the race of the score bar is won', () => {
    const lessons = stored.flat().slice(FIRST_RACE, TAUGHT_LEVELS);
    // A share is the part of the answers that can be left for last while the others still cover
    // ten closed cells. With five answers, 0.4 means that this holds for two of them. In the first
    // three races it must hold for each, and a bonus level counts as 1.
    const shares = lessons.map((puzzle) => (puzzle.tag === 'bonus' ? 1 : shareWon(puzzle)));
    expect(shares.slice(0, 3)).toEqual([1, 1, 1]);
    expect(Math.min(...shares)).toBeGreaterThanOrEqual(0.4);
  });

  test('hold a coin, and a bonus level a feast of them that fits into its two minutes', () => {
    const poor = stored.flatMap((puzzles, episode) => {
      // Only untagged levels set the measure for the bonus level of their episode: at an average
      // of 20 cells it needs 18, and it may have nine words at most.
      const cells = puzzles.filter(({ tag }) => !tag).map(countCells);
      const average = cells.reduce((sum, count) => sum + count, 0) / cells.length;
      return puzzles.flatMap((puzzle, index) => {
        const number = episode * LEVELS_PER_EPISODE + index;
        // The first two levels may lack a coin; their lessons have none.
        const isPaid = number < 2 || puzzle.coins.length;
        const isFeast = countCells(puzzle) >= average * 0.9 && levels[number]!.words.length <= 9;
        return (puzzle.tag === 'bonus' ? isFeast : isPaid) ? [] : number + 1;
      });
    });
    expect(poor).toEqual([]);
  });

  test('mostly have an answer that uses the whole wheel', () => {
    const whole = levels
      .slice(0, FAVOURED_LEVELS)
      .filter(({ words, base }) => words.some((word) => word.length === base.length));
    expect(whole.length).toBeGreaterThanOrEqual(FAVOURED_LEVELS * 0.75);
  });

  test('begin with a lesson', () => {
    const [first, second, third] = levels;
    expect(first).toMatchObject({ tutorial: 'initial', skipVictoryWindow: true });
    expect(first!.words).toHaveLength(3);
    // The order of the answers matters here: the word of the whole wheel comes first, the shortest
    // one last.
    expect(first!.words[0]).toHaveLength(smallestWheel);
    // The tutorial shows the last word first.
    expect(first!.words.at(-1)).toHaveLength(shortestWord);
    expect(second!.skipVictoryWindow).toBe(true);
    expect(third).not.toHaveProperty('skipVictoryWindow');
    expect(levels.slice(0, FIRST_RACE).every(({ base }) => base.length === smallestWheel)).toBe(true);
  });
});

test('a level that the rules forbid by now is made anew, and no other changes', () => {
  const stored = parseEpisodes(readFileSync(pathOf('it', 'levels'), 'utf8'));
  const hopeless = parsePuzzle('srea r.../e.e./sera/a.a. coins=10,23');
  const number = 16;
  // The episodes are copied too, not just the outer list, so that `stored` keeps the former level
  // for the comparison below.
  const changed = stored.map((episode) => [...episode]);
  // Index 16 is the second place of the second episode, 16 - 15 = 1, and lies behind the lessons,
  // which `makeEpisodes` takes from the language and not from here.
  changed[1]![number - LEVELS_PER_EPISODE] = hopeless;
  const made = [...makeEpisodes(Lexicon.read('it'), changed)].flat();
  const differing = made.flatMap((puzzle, place) =>
    formatPuzzle(puzzle) === formatPuzzle(stored.flat()[place]!) ? [] : place,
  );
  expect(differing).toEqual([number]);
});
