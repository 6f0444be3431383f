/** Dotted version texts, as "1.237.0". */
export const Version = {
  /** Below 0 when `a` is the earlier one. No version at all is earlier than any. */
  compare(a?: string, b?: string): number {
    const [first, second] = [toNumbers(a), toNumbers(b)];
    for (let index = 0; index < Math.max(first.length, second.length); index++) {
      const difference = (first[index] ?? 0) - (second[index] ?? 0);
      if (difference) return difference;
    }
    return 0;
  },
};

function toNumbers(version?: string): number[] {
  return version ? version.split('.').map((part) => Number.parseInt(part, 10) || 0) : [-1];
}
