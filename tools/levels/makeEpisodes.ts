import { planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE } from './languages';
import { PuzzleMaker } from './PuzzleMaker';
import { type Puzzle, parsePuzzle } from './puzzle';
import { countCells } from './unfold';

function averageCells(episode: readonly Puzzle[]): number {
  const crosswords = episode.filter(({ tag }) => !tag);
  return crosswords.reduce((sum, puzzle) => sum + countCells(puzzle), 0) / crosswords.length;
}

/**
 * All levels of a language in their order. The stored ones stay, but for those that the word lists or the rules forbid by
 * now. Without any, the same lists give the same levels.
 */
export function* makeEpisodes(lexicon: Lexicon, stored: readonly Puzzle[][] = []): Generator<Puzzle[]> {
  const lessons = lexicon.language.lessons.map(parsePuzzle);
  const maker = new PuzzleMaker(lexicon, 1, planLevels, [...lessons, ...stored.flat().slice(lessons.length)]);
  for (let start = 0; start < maker.plans.length; start += LEVELS_PER_EPISODE) {
    const episode: Puzzle[] = [];
    for (let place = start; place < start + LEVELS_PER_EPISODE; place++) {
      const isBonus = maker.plans[place]!.tag === 'bonus';
      episode.push(maker.make(place, isBonus ? averageCells(episode) : 0));
    }
    yield episode;
  }
}
