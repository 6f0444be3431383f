import { type Random, shuffle } from './random';

/** Letters in an order that gives away as few words as can be when it is read round the wheel. */
export function orderWheel(letters: string, words: readonly string[], random: Random): string {
  let best = letters;
  let least = Number.POSITIVE_INFINITY;
  for (let turn = 0; turn < 30 && least > 0; turn++) {
    const order = shuffle(letters, random).join('');
    const round = order + order;
    const back = [...round].reverse().join('');
    let shown = 0;
    for (const word of words) {
      if (word.length > 2 && (round.includes(word) || back.includes(word))) shown += word.length - 2;
    }
    if (shown >= least) continue;
    least = shown;
    best = order;
  }
  return best;
}
