/** Seconds of each unit. "3 minutes" holds no earlier unit's name, so the order matters only to odd texts. */
export const INTERVALS = {
  second: 1,
  minute: 60,
  hour: 3600,
  day: 86400,
  week: 604800,
  month: 2592000,
} as const;

/** "10 minutes" in milliseconds; a text without a unit counts seconds. */
export function parseInterval(text: string): number {
  const unit = Object.entries(INTERVALS).find(([name]) => text.includes(name));
  return Number.parseInt(text, 10) * 1000 * (unit ? unit[1] : 1);
}

/** A JSON object: what a server, a host or an older release sends in its place may be anything. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function stringify(value: unknown): string {
  if (typeof value === 'object' && !(value instanceof Error)) {
    try {
      return JSON.stringify(value);
    } catch {
      // A cycle: the plain text form has to do.
    }
  }
  return String(value);
}

/** A letter with its marks, a flag, or an emoji with what is joined to it. */
const CHARACTER = /\p{RI}{2}|.(?:\p{M}|\p{EMod}|\u200d\P{M})*/gsu;

/** Loses its end if it is longer, but tears no character that takes several code units. */
export function cutText(text: string, longest: number): string {
  if (text.length <= longest) return text;
  let length = 0;
  for (const [character] of text.slice(0, 2 * longest).matchAll(CHARACTER)) {
    if (length + character.length > longest) break;
    length += character.length;
  }
  return text.slice(0, length);
}

/** 1234 as "1 234". Only the last group is split off. */
export function formatAmount(amount: number): number | string {
  if (amount < 1000) return amount;
  return `${Math.floor(amount / 1000)} ${String(amount % 1000).padStart(3, '0')}`;
}

/** The elements whose key no element of `removed` has; 1 and "1" are the same key. */
export function substract<T>(
  list: readonly T[] | null | undefined,
  removed: readonly T[] | null | undefined,
  key: (item: T) => unknown = (item) => item,
): T[] {
  const keys = new Set((removed ?? []).map((item) => String(key(item))));
  return (list ?? []).filter((item) => !keys.has(String(key(item))));
}

/**
 * Not the common 32-bit hash: only the shift wraps, so long texts leave the 32-bit range. It has to stay as it
 * is, on every device alike: stored records were put into their buckets by it, and seeded chance starts from it.
 */
export function hashCode(value: unknown): number {
  if (value === undefined || value === null || Number.isNaN(value)) return 0;
  const text = String(value);
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = (hash << 5) - hash + text.charCodeAt(index);
  return hash;
}
