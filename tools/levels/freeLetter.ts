import { createRandom, shuffle } from '../random';
import type { Board, Puzzle } from './puzzle';
import { placeAnswers } from './unfold';

/** The score bar gives a letter away for the first ten that are open, for the next twenty, thirty and so on. */
const FIRST_GOAL = 10;

/** Enough to tell one in twenty from one in ten. */
const GAMES = 300;

/** The player's letters, answer by answer: all but those that are open from the start. */
function listClosedCells(puzzle: Board & Pick<Puzzle, 'opened'>): string[][] {
  const opened = new Set(puzzle.opened.map(String));
  return [...placeAnswers(puzzle).values()].map((cells) =>
    cells.map(String).filter((cell) => !opened.has(cell)),
  );
}

/** How often the player wins the first letter, and with it the race, before the last word ends the level. */
export function shareWon(puzzle: Board & Pick<Puzzle, 'opened'>): number {
  const answers = listClosedCells(puzzle);
  const wins = answers.filter((last) => {
    const others = answers.filter((cells) => cells !== last);
    return new Set(others.flat()).size >= FIRST_GOAL;
  });
  return wins.length / answers.length;
}

/** How often the letter of the score bar opens the last cell, when the words are found in any order. */
export function shareEndedByLetter(puzzle: Board & Pick<Puzzle, 'opened'>): number {
  const answers = listClosedCells(puzzle);
  const atFirst = new Set(answers.flat());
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
