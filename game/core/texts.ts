/*
 * Converts and checks numbers and short texts: level numbers, prices, colours, line breaks and
 * byte limits. The level number and the knockout check read vandrel.config at each call; the other
 * functions depend on their arguments alone.
 */
import { vandrel } from '../vandrel';

export { formatAmount, hashCode } from '../../common/values';

export const LEVELS_PER_EPISODE = 15;

/** The level as the player counts them. Features name their unlock level as a fraction of an old, longer episode. */
export function humanReadableNumber(episode: number | string, level: number): number;
export function humanReadableNumber(unlock: { floatLevel?: number }): number;
export function humanReadableNumber(episode: number | string | { floatLevel?: number }, level = 0): number {
  if (typeof episode !== 'object') {
    // Levels count from 0 within an episode: episode "2" and level 3 give 2 * 15 + 3 + 1 = 34. An
    // episode that is no number counts as 0.
    return (Number.parseInt(String(episode), 10) || 0) * LEVELS_PER_EPISODE + level + 1;
  }
  const floatLevel = episode.floatLevel ?? 0;
  const { type } = vandrel.config;
  // Merge games have no episodes here: a floatLevel of 2.5 is rounded up to 3 and gives 4.
  if (type === 'merge' || type === 'merge2') return Math.ceil(floatLevel) + 1;
  // A floatLevel of 3 gives 3 / 2 = 1.5, so 15 + round(7.5) + 1 = 24; in a knockout game it gives
  // 3 / 6 = 0.5, so 0 + 8 + 1 = 9.
  const position = floatLevel / (isKnockoutGame() ? 6 : 2);
  const whole = Math.floor(position);
  return whole * LEVELS_PER_EPISODE + Math.round((position - whole) * LEVELS_PER_EPISODE) + 1;
}

export function isKnockoutGame(): boolean {
  return vandrel.config.regime === 'knockout';
}

/** The number in a price text such as "1,99 €". */
export function extractNumber(text?: string | null): number | undefined {
  if (!text) return undefined;
  // "1,99 €" becomes "1.99". A text without digits ends up as NaN, while an empty one has already
  // given undefined.
  const digits = text.replace(/,/g, '.').replace(/[^\d.]/g, '');
  return digits.includes('.') ? Number.parseFloat(digits) : Number.parseInt(digits, 10);
}

export function isNumber(value: unknown): boolean {
  // Text passes only as a whole number, so "1.5" fails although the number 1.5 passes; castType
  // therefore leaves "1.5" a string.
  return typeof value === 'string'
    ? /^-?\d+$/.test(value)
    : typeof value === 'number' && !Number.isNaN(value);
}

export function castType<T>(value: T): T | number {
  return typeof value === 'string' && isNumber(value) ? Number.parseInt(value, 10) : value;
}

export function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined) return true;
  if (typeof value !== 'object') return false;
  // An object whose members are all undefined is empty too, as is a list without items. Plain
  // values such as 0 never are.
  return Object.values(value).every((member) => member === undefined);
}

export function sign(number: number): number {
  // NaN gives 0, unlike with Math.sign.
  return number > 0 ? 1 : number < 0 ? -1 : 0;
}

export function clamp(value: number, low: number, high: number): number {
  // If low exceeds high, high wins.
  return Math.min(Math.max(value, low), high);
}

/** Two lines of about the same length, broken at the blank nearest to the middle. */
export function splitHalfByWord(text: string): string[] {
  // In "Play again now" the middle is 7 and the blanks at 4 and 10 are equally near; the left one
  // is tried first, which gives "Play" and "again now". Text without a blank stays one line.
  const middle = Math.floor(text.length / 2);
  for (let distance = 0; distance <= middle; distance++) {
    for (const place of [middle - distance, middle + distance]) {
      if (text[place] === ' ') return [text.slice(0, place), text.slice(place + 1)];
    }
  }
  return [text];
}

export function colorToHex({ r, g, b }: { r: number; g: number; b: number }): number {
  // Channels must be whole numbers from 0 to 255, or they spill into each other: 255, 128, 0 gives
  // 0xff8000.
  return r * 0x10000 + g * 0x100 + b;
}

export function truncateToBytes(text: string, limit: number): string {
  let bytes = 0;
  for (let index = 0; index < text.length; index++) {
    const unit = text.charCodeAt(index);
    // These are the UTF-8 lengths by range. "né" with a limit of 2 counts 1, then 3, and is cut to
    // "n".
    bytes += unit < 0x80 ? 1 : unit < 0x800 ? 2 : 3;
    if (bytes > limit) return text.slice(0, index);
  }
  return text;
}

const EMAIL =
  /^[a-zA-Z0-9.!#$%&'*+/=?^_`{|}~-]+@[a-zA-Z0-9](?:[a-zA-Z0-9-]{0,61}[a-zA-Z0-9])?(?:\.[a-zA-Z0-9](?:[a-zA-Z0-9-]{0,61}[a-zA-Z0-9])?)*$/;

export function validateEmail(text: string): boolean {
  return EMAIL.test(text);
}
