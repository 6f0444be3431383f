/** Letters, digits and the marks that belong to the word before them. */
const WORD =
  'a-zA-Z0-9\\-\u00BF\u00A1\u00AB\u00C0-\u00D6\u00D8-\u00F6\u00F8-\u02AF\u0300-\u034E\u0350-\u036F\u0370-\u052F' +
  "\u2011\u2035-\u2037\u2039!,.'\u2019?";
const FIRST_WORD = new RegExp(`([${WORD}]+|\\S)`);
const EVERY_WORD = new RegExp(FIRST_WORD, 'gu');
const LAST_WORD = new RegExp(`([${WORD}\u00BB\u2045]+|\\S)$`);
/** No line begins with one of these; in Japanese neither with a long vowel, a small letter or a closing bracket. */
const CLOSING = new RegExp(
  '^[!,.:;}\\]%?>\u3001\u2018\u201C\u300B\u00BB\uFF1F\u3002\uFF0C\uFF01\u2010\u2032-\u2034\u203A\u203C\u2046\u2047-\u2049' +
    'ー々…」』）ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ]',
);

/** Marks that French sets off with a blank, and signs after a number: no place for a break either. No line begins with a dash. */
const SPACED_CLOSING = /^(?:\s+[!:;?\u00BB%€]|\s*[\u2013\u2014]\s)/;

/** Before and behind the blank of "12 500". */
const THOUSANDS = /\d$/;
const LAST_THREE_DIGITS = /^\s*\d{3}(?!\d)/;

/** What shows nothing alone: the second half of a character, an accent, or what changes the emoji before it. */
const JOINED = /^(?:[\uDC00-\uDFFF]|[\u0300-\u036F]|\u200D|\uFE0F|\uD83C[\uDFFB-\uDFFF])/;
/** Makes one emoji of its neighbours. */
const JOINER = '\u200D';

/** Most lines hold fewer letters, and a long text would be measured to its end for each of its lines. */
const FIRST_LETTERS = 300;
/** The loops below end by themselves for every real font; a broken one must not freeze the game. */
const MOST_ROUNDS = 100;

/**
 * Breaks one line that is too wide: it keeps what fits, and the rest becomes the next line. The cut is estimated
 * from the widths, so that a long text needs few measurements.
 */
export function breakLine(
  lines: string[],
  index: number,
  usableWidth: number,
  measure: (text: string) => number,
): void {
  const paragraph = lines[index]!;
  let text = '';
  let textWidth = 0;
  for (let length = FIRST_LETTERS; textWidth <= usableWidth; length *= 2) {
    text = paragraph.slice(0, length);
    textWidth = measure(text);
    if (text === paragraph) break;
  }
  if (textWidth <= usableWidth || text.length <= 1) return;
  const widthBefore = (cut: number) => textWidth - measure(text.slice(cut));

  let cut = Math.floor((usableWidth / textWidth) * text.length);
  let headWidth = widthBefore(cut);
  for (let round = 0; headWidth > usableWidth && round < MOST_ROUNDS; round++) {
    cut = Math.floor((cut * usableWidth) / headWidth);
    headWidth = widthBefore(cut);
  }
  let step = 0;
  for (let round = 0; headWidth < usableWidth && round < MOST_ROUNDS; round++) {
    if (cut < text.length) step = FIRST_WORD.exec(text.slice(cut))?.[0].length ?? 1;
    cut += step;
    headWidth = widthBefore(cut);
  }
  cut = Math.max(1, cut - step);

  const rest = text.slice(cut);
  const head = text.slice(0, cut).trimEnd();
  const isInAmount = THOUSANDS.test(head) && LAST_THREE_DIGITS.test(rest);
  if (isInAmount || CLOSING.test(rest) || SPACED_CLOSING.test(rest)) {
    const lastWord = LAST_WORD.exec(head)?.[0] ?? '';
    if (head.length > lastWord.length) cut = head.length - lastWord.length;
  }
  if (/\S/.test(text[cut] ?? ' ') && /\S/.test(text[cut - 1]!)) {
    const space = text.lastIndexOf(' ', cut - 1);
    if (space > 0) cut = space;
  }
  cut = keepSymbolsWhole(text, cut);
  // A blank at its end would push a centred line aside.
  if (cut < paragraph.length) lines.splice(index, 1, text.slice(0, cut).trimEnd(), paragraph.slice(cut));
}

/** The next place before a cut where one symbol ends; behind the first one, if that fills the line alone. */
function keepSymbolsWhole(text: string, cut: number): number {
  const isInside = (at: number) => text[at - 1] === JOINER || JOINED.test(text.slice(at, at + 2));
  let end = cut;
  while (end > 0 && isInside(end)) end--;
  if (end === 0) for (end = cut; isInside(end); ) end++;
  return end;
}

/**
 * A text without blanks, cut at every place where a line may end: between words and between the characters of scripts
 * without words; with `insideWords` between all letters. For those who measure the pieces themselves.
 */
export function splitAtBreaks(text: string, insideWords = false): string[] {
  const pieces: string[] = [];
  for (const piece of text.match(insideWords ? /\S/gu : EVERY_WORD) ?? []) {
    const last = pieces.length - 1;
    const belongsToLast = CLOSING.test(piece) || JOINED.test(piece) || pieces[last]?.endsWith(JOINER);
    if (last >= 0 && belongsToLast) pieces[last] += piece;
    else pieces.push(piece);
  }
  return pieces;
}
