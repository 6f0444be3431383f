const DIGIT = /^\d$/;

/** Whether a small gap goes before the character, so that 1234567 reads as 1 234 567 and 0.12345 as 0.123 45. */
export function startsDigitGroup(text: string, index: number): boolean {
  if (!isDigit(text, index) || !isDigit(text, index - 1)) return false;
  let start = index;
  while (isDigit(text, start - 1)) start--;
  if (text[start - 1] === '.') return (index - start) % 3 === 0;
  let end = index;
  while (isDigit(text, end)) end++;
  return (end - index) % 3 === 0;
}

export function isDigit(text: string, index: number): boolean {
  return DIGIT.test(text[index] ?? '');
}
