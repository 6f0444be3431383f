const HOUR_MS = 3_600_000;
const RENEWED_BEFORE_END_MS = 5 * 60_000;

/** What a platform gives out for an account that is signed in: the last token again, until it is about to end. */
export function issueToken(owner: string, lifeMs = HOUR_MS, last = ''): string {
  const leftMs = readToken(last).end - Date.now();
  const isFresh = leftMs > RENEWED_BEFORE_END_MS && leftMs <= lifeMs;
  return isFresh && readToken(last).owner === owner ? last : `${owner}.${Date.now() + lifeMs}`;
}

/** What the platform tells the maker's servers of a token that a player has sent. */
export function opensAccount(token: unknown, player: string, now: number): boolean {
  const { owner, end } = readToken(String(token));
  return (player === owner || player === `android_${owner}`) && end > now;
}

export function readToken(token: string): { owner: string; end: number } {
  const [owner = '', end] = token.split('.');
  return { owner, end: Number(end) };
}
