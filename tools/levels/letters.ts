/** The same for all words of the same letters. */
export const sortLetters = (letters: string) => [...letters].sort().join('');

/** Each letter of the wheel serves once. */
export function canSpell(wheel: string, word: string): boolean {
  const left = [...wheel];
  return [...word].every((letter) => {
    const index = left.indexOf(letter);
    if (index >= 0) left.splice(index, 1);
    return index >= 0;
  });
}
