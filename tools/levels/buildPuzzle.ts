import type { Cell } from '../../game/levels/model/LevelEntry';
import type { Random } from '../random';
import { chooseWords } from './chooseWords';
import { layCrossword } from './crossword';
import { FIRST_RACE, type LevelPlan, TAUGHT_LEVELS } from './curve';
import { shareEndedByLetter, shareWon } from './freeLetter';
import type { Lexicon } from './Lexicon';
import type { Memory } from './Memory';
import { orderWheel, showsRudeWord } from './orderWheel';
import type { Board, Puzzle } from './puzzle';
import { countCells, listAnswers, placeAnswers } from './unfold';
import type { Wheel } from './wheels';

/** From here on a board gives the player a letter to begin with. */
const WORDS_WITH_HELP = 7;
/** A level that ends by itself is no victory: the free letter may do so in one of twenty games. */
const MOST_ENDED_BY_LETTER = 0.05;

/** In a small board the last word may take the letters that the race still wants, but no race is hopeless. */
const LEAST_WON = 0.4;

type LaidWords = Board & { words: string[] };

function layWords(
  words: string[],
  reserve: string[],
  plan: LevelPlan,
  memory: Memory,
  random: Random,
): LaidWords | undefined {
  const isKnown = (rows: readonly string[]) => memory.knowsShape(rows);
  if (plan.tag === 'hard') {
    // One word a line, and the long ones last.
    const rows = [...words].sort((a, b) => a.length - b.length || (a < b ? -1 : 1));
    return isKnown(rows) ? undefined : { rows, words: rows, tag: 'hard' };
  }
  const board = layCrossword(words, reserve, isKnown, random);
  return board && board.words.length >= words.length - 1 ? { ...board, tag: plan.tag } : undefined;
}

/** The words that take most time get a letter, and hide the coins. A bonus level has a coin in every cell anyway. */
function markCells(
  { rows, words, tag }: LaidWords,
  lexicon: Lexicon,
  random: Random,
): Pick<Puzzle, 'coins' | 'opened'> {
  const coins: Cell[] = [];
  const opened: Cell[] = [];
  if (tag === 'bonus') return { coins, opened };

  const isHard = tag === 'hard';
  const cellsOf = placeAnswers({ rows, tag });
  const uses = new Map<string, number>();
  for (const cell of [...cellsOf.values()].flat()) uses.set(`${cell}`, (uses.get(`${cell}`) ?? 0) + 1);
  const isCrossing = (cell: Cell) => uses.get(`${cell}`)! > 1;

  const rarityOf = (word: string) => lexicon.rarityOf(word) + word.length * 0.01;
  const hardest = words
    .filter((word) => word.length > lexicon.language.shortestWord)
    .sort((a, b) => rarityOf(b) - rarityOf(a) || (a < b ? -1 : 1));

  if (words.length >= WORDS_WITH_HELP) {
    for (const word of hardest.slice(0, isHard ? 2 : 1)) {
      const cells = cellsOf.get(word)!;
      opened.push(cells.find(isCrossing) ?? cells[0]!);
    }
  }
  for (const word of hardest.slice(0, isHard ? 4 : 2)) {
    const free = cellsOf.get(word)!.filter((cell) => !isCrossing(cell) && !opened.includes(cell));
    if (free.length) coins.push(free[Math.floor(random() * free.length)]!);
  }
  // On a small board each cell may be a crossing or belong to a short word.
  const isOpened = (cell: Cell) => opened.some((other) => `${other}` === `${cell}`);
  if (!coins.length) coins.push([...cellsOf.values()].flat().find((cell) => !isOpened(cell))!);
  return { coins, opened };
}

/** None when the wheel's words don't make the board that the plan asks for. */
export function buildPuzzle(
  lexicon: Lexicon,
  wheel: Wheel,
  plan: LevelPlan,
  memory: Memory,
  random: Random,
): Puzzle | undefined {
  const { language } = lexicon;
  const isShort = (word: string) => word.length === language.shortestWord;
  // The game calls a word too short when the board has none as short.
  const isFit = (words: readonly string[]) =>
    words.length >= plan.leastWords &&
    words.filter(isShort).length <= words.length * plan.shortShare &&
    words.filter((word) => lexicon.isRarer(word)).length <= plan.rarerWords &&
    words.some((word) => word.length === wheel.shortestWord) &&
    !memory.isRepetition(words);
  const { words, reserve } = chooseWords(lexicon, wheel, plan, memory, random);
  if (!isFit(words)) return undefined;
  const order = orderWheel(wheel.letters, lexicon, random);
  const board = order && layWords(words, reserve, plan, memory, random);
  if (!board || !isFit(board.words) || countCells(board) < plan.leastCells) return undefined;
  const isTaught = plan.number < 2;
  const puzzle: Puzzle = {
    wheel: order,
    rows: board.rows,
    tag: board.tag,
    ...(isTaught ? { coins: [], opened: [] } : markCells(board, lexicon, random)),
  };
  // A bonus level has no score bar.
  const isSound = board.tag === 'bonus' || shareEndedByLetter(puzzle) <= MOST_ENDED_BY_LETTER;
  return isSound && hasFairRace(puzzle, plan) ? puzzle : undefined;
}

/** While the game teaches, the player is to see what the race on the score bar is about. A bonus level has none. */
const hasFairRace = (puzzle: Puzzle, { number, tag }: LevelPlan) =>
  number < FIRST_RACE || number >= TAUGHT_LEVELS || tag === 'bonus' || shareWon(puzzle) >= LEAST_WON;

/** Players know the boards that there are, and may be in the middle of one: it stays as long as lists and rules allow. */
export function mayStay(puzzle: Puzzle, plan: LevelPlan, lexicon: Lexicon): boolean {
  const answers = listAnswers(puzzle);
  const shortest = Math.min(...answers.map((word) => word.length));
  return (
    puzzle.tag === plan.tag &&
    answers.every((word) => lexicon.boardWords.has(word)) &&
    answers.filter((word) => lexicon.isRarer(word)).length <= plan.rarerWords &&
    lexicon.spell(puzzle.wheel).every((word) => word.length >= shortest) &&
    !showsRudeWord(puzzle.wheel, lexicon) &&
    hasFairRace(puzzle, plan)
  );
}
