const LONGEST_LINE = 16;
/** So many letters at each end of a line move on their own. */
const LOOSE_LETTERS = 3;

/** Two at most. */
export function splitTextToLines(text: string): string[] {
  if (!text) return [];
  if (text.length <= LONGEST_LINE || !text.includes(' ')) return [text];
  const last = text.lastIndexOf(' ', LONGEST_LINE - 1);
  const cut = last < 0 ? text.indexOf(' ') : last;
  return [text.slice(0, cut), text.slice(cut + 1).trim()];
}

/** A label drops the blanks at its ends, so those of the middle block are blocks too. */
export function splitLineToBlocks(line: string): string[] {
  const letters = [...line];
  if (letters.length <= 2 * LOOSE_LETTERS) return letters;
  const middle = letters.slice(LOOSE_LETTERS, -LOOSE_LETTERS).join('');
  return [
    ...letters.slice(0, LOOSE_LETTERS),
    ...(middle.startsWith(' ') ? [' '] : []),
    middle,
    ...(middle.endsWith(' ') ? [' '] : []),
    ...letters.slice(-LOOSE_LETTERS),
  ];
}
