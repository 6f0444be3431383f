import { createRandom, shuffle } from '../random';
import type { Board, Puzzle } from './puzzle';
import { placeAnswers } from './unfold';

/** The score bar gives a letter away for the first ten that are open, for the next twenty, thirty and so on. */
const FIRST_GOAL = 10;

/** Enough to tell one in twenty from one in ten. */
const GAMES = 300;

/** How often the letter of the score bar opens the last cell, when the words are found in any order. */
export function shareEndedByLetter(puzzle: Board & Pick<Puzzle, 'opened'>): number {
  const answers = [...placeAnswers(puzzle).values()].map((cells) => cells.map(String));
  const atFirst = new Set(answers.flat());
  for (const cell of puzzle.opened) atFirst.delete(`${cell}`);
  const random = createRandom(1);

  const endsByLetter = (): boolean => {
    const closed = new Set(atFirst);
    let goal = FIRST_GOAL;
    let step = FIRST_GOAL;
    for (const cells of shuffle(answers, random)) {
      for (const cell of cells) closed.delete(cell);
      if (!closed.size) return false;
      if (atFirst.size - closed.size < goal) continue;
      closed.delete([...closed][Math.floor(random() * closed.size)]!);
      if (!closed.size) return true;
      step += FIRST_GOAL;
      goal += step;
    }
    return false;
  };
  return Array.from({ length: GAMES }, endsByLetter).filter(Boolean).length / GAMES;
}
