import type { Cell } from '../../game/levels/model/LevelEntry';
import { placeWord } from '../../game/words/board/placeWord';
import type { Random } from '../random';
import { chooseWords } from './chooseWords';
import { layCrossword } from './crossword';
import type { LevelPlan } from './curve';
import type { Lexicon } from './Lexicon';
import type { Memory } from './Memory';
import { orderWheel } from './orderWheel';
import type { Puzzle } from './puzzle';
import type { Wheel } from './wheels';

/** From here on a board gives the player a letter to begin with. */
const WORDS_WITH_HELP = 7;

type Board = Pick<Puzzle, 'rows' | 'tag'> & { words: string[] };

function layWords(words: string[], reserve: string[], plan: LevelPlan, random: Random): Board | undefined {
  if (plan.tag === 'hard') {
    // One word a line, and the long ones last.
    const rows = [...words].sort((a, b) => a.length - b.length || (a < b ? -1 : 1));
    return { rows, words: rows, tag: 'hard' };
  }
  const board = layCrossword(words, reserve, random);
  return board.words.length < words.length - 1 ? undefined : { ...board, tag: plan.tag };
}

/** The words that take most time get a letter, and hide the coins. A bonus level has a coin in every cell anyway. */
function markCells(
  { rows, words, tag }: Board,
  lexicon: Lexicon,
  random: Random,
): Pick<Puzzle, 'coins' | 'opened'> {
  const coins: Cell[] = [];
  const opened: Cell[] = [];
  if (tag === 'bonus') return { coins, opened };

  const isHard = tag === 'hard';
  const cellsOf = new Map(
    words.map((word, row) => [
      word,
      isHard ? Array.from(word, (_, column): Cell => [row, column]) : placeWord(rows, word),
    ]),
  );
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
  // The game calls a word too short when the board has none as short.
  const isFit = (words: readonly string[]) =>
    words.length >= plan.leastWords &&
    words.some((word) => word.length === wheel.shortestWord) &&
    !memory.isRepetition(words);
  const { words, reserve } = chooseWords(lexicon, wheel, plan, memory, random);
  if (!isFit(words)) return undefined;
  const order = orderWheel(wheel.letters, lexicon, random);
  const board = order && layWords(words, reserve, plan, random);
  if (!board || !isFit(board.words)) return undefined;
  const isTaught = plan.number < 2;
  return {
    wheel: order,
    rows: board.rows,
    tag: board.tag,
    ...(isTaught ? { coins: [], opened: [] } : markCells(board, lexicon, random)),
  };
}
