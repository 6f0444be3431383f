import { type Random, shuffle } from '../random';
import type { Lexicon } from './Lexicon';
import { canSpell } from './letters';

/** Round the wheel, one way or the other. */
export function canRead(wheel: string, word: string): boolean {
  const round = wheel + wheel;
  return round.includes(word) || [...round].reverse().join('').includes(word);
}

const spellRudeWords = (letters: string, { rudeWords }: Lexicon) =>
  rudeWords.filter((word) => canSpell(letters, word));

export const showsRudeWord = (wheel: string, lexicon: Lexicon) =>
  spellRudeWords(wheel, lexicon).some((word) => canRead(wheel, word));

/** An order of the letters that gives away few words when it is read round the wheel. None if each shows a rude one. */
export function orderWheel(letters: string, lexicon: Lexicon, random: Random): string | undefined {
  const words = lexicon.spell(letters).filter((word) => word.length > 2);
  const rudeWords = spellRudeWords(letters, lexicon);
  let best: string | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (let turn = 0; turn < 30 && least > 0; turn++) {
    const order = shuffle(letters, random).join('');
    if (rudeWords.some((word) => canRead(order, word))) continue;
    let shown = 0;
    for (const word of words) if (canRead(order, word)) shown += word.length - 2;
    if (shown >= least) continue;
    least = shown;
    best = order;
  }
  return best;
}
