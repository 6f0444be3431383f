import type { Cell } from '../../game/levels/model/LevelEntry';
import type { Random } from '../random';
import { chooseWords } from './chooseWords';
import { layCrossword } from './crossword';
import type { LevelPlan } from './curve';
import { shareEndedByLetter } from './freeLetter';
import type { Lexicon } from './Lexicon';
import type { Memory } from './Memory';
import { orderWheel } from './orderWheel';
import type { Board, Puzzle } from './puzzle';
import { countCells, placeAnswers } from './unfold';
import type { Wheel } from './wheels';

/** From here on a board gives the player a letter to begin with. */
const WORDS_WITH_HELP = 7;
/** A level that ends by itself is no victory: the free letter may do so in one of twenty games. */
const MOST_ENDED_BY_LETTER = 0.05;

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
  return isSound ? puzzle : undefined;
}
