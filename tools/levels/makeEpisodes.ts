import { planLevels } from './curve';
import type { Lexicon } from './Lexicon';
import { LEVELS_PER_EPISODE } from './languages';
import { listWheels, PuzzleMaker } from './PuzzleMaker';
import { type Puzzle, parsePuzzle } from './puzzle';
import { countCells } from './unfold';

function averageCells(episode: readonly Puzzle[]): number {
  const crosswords = episode.filter(({ tag }) => !tag);
  return crosswords.reduce((sum, puzzle) => sum + countCells(puzzle), 0) / crosswords.length;
}

/** All levels of a language in their order; the same ones each time. */
export function* makeEpisodes(lexicon: Lexicon): Generator<Puzzle[]> {
  const lessons = lexicon.language.lessons.map(parsePuzzle);
  const maker = new PuzzleMaker(lexicon, 1, planLevels, listWheels(lessons));
  const { plans } = maker;
  for (let start = 0; start < plans.length; start += LEVELS_PER_EPISODE) {
    const episode: Puzzle[] = [];
    for (const plan of plans.slice(start, start + LEVELS_PER_EPISODE)) {
      const lesson = lessons[plan.number];
      if (lesson) maker.add(lesson);
      const leastCells = plan.tag === 'bonus' ? averageCells(episode) : plan.leastCells;
      episode.push(lesson ?? maker.make({ ...plan, leastCells }));
    }
    yield episode;
  }
}
