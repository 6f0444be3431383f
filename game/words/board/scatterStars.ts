import { PseudoRandom } from '../../core/PseudoRandom';
import type { Board } from './Board';

const WORDS_WITH_STAR = 3;
const LETTERS_PER_STAR = 3;

/**
 * Puts the marks of a mission into cells: the same ones for everybody, and at least one for every third word. Cells that
 * are open by now had their turn too, or each return to a half-played board would bring new marks.
 */
export function scatterStars(board: Board, seed: number): void {
  const random = PseudoRandom.GET('boardMissionStars');
  random.seed(seed);
  const { gold = [], opened = [] } = board.levelContent;
  const taken = new Set([...gold, ...opened].map(String));
  let placed = 0;
  for (const [index, word] of board.words.entries()) {
    const free = board.listWordIndexes(word).filter((cell) => !taken.has(String(cell)));
    if (!free.length) continue;
    const number = index + 1;
    const isDue = number % WORDS_WITH_STAR === 0 && placed / number < 1 / WORDS_WITH_STAR;
    const most = Math.max(1, Math.round(free.length / LETTERS_PER_STAR));
    for (let left = random.random(isDue ? 1 : 0, most); left > 0; left--) {
      const [cell] = free.splice(random.random(0, free.length - 1), 1);
      taken.add(String(cell));
      board.addStar(...cell!);
      placed++;
    }
  }
}
