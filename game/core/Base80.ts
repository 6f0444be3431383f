/** Numbers as short texts. The first 64 digits are those of base 64, so a number below 64 is one digit of it. */
export const Base80 = {
  STR: 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=-_.~!*@$,;:()[]',

  /** A whole number from 0 up, filled to the width with the digit of 0. */
  compactNumber(number: number, width = 1): string {
    const { STR } = Base80;
    let text = '';
    for (let rest = number; rest > 0; rest = Math.floor(rest / STR.length)) {
      text = STR[rest % STR.length] + text;
    }
    return text.padStart(Math.max(1, width), STR[0]);
  },

  /** NaN when a character is no digit. */
  expandNumber(text: string): number {
    let number = 0;
    for (const character of text) {
      const digit = Base80.STR.indexOf(character);
      if (digit < 0) return Number.NaN;
      number = number * Base80.STR.length + digit;
    }
    return number;
  },
};
