/** Share of the bar's width: how near the player comes before the opponent is pushed off its end. */
export const OVERLAP_PERCENT = 0.13;

/** Both from the bar's left end. A fill is never drawn narrower than `minWidth`. */
export function placeRacers(
  share: number,
  width: number,
  minWidth: number,
): { user: number; opponent: number } {
  const user = share > 0 ? Math.max(minWidth, width * share) : 0;
  return { user, opponent: width + Math.max(0, OVERLAP_PERCENT * width - (width - user)) };
}
