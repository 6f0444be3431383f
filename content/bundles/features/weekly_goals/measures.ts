/** What the prefabs and their components both count with. */

export const bundle = 'weekly_goals';
export const frame = (key: string) => ({ bundle, frame: key });

/** Of the goals and of the bar, by layout mode. On a phone held sideways they stand side by side. */
export const WIDTHS = [588, 920, 660] as const;
/** From one goal to the next. Sideways there is no height to spare. */
export const ROW_STEPS = [128, 126, 119] as const;
export const ROW = { height: 114, panelWidth: 136, textX: 100 };
export const PANEL = { width: ROW.panelWidth, height: 90 };
export const FLAG = { width: 74, height: 94 };
/** `end` is what the bar has beyond its first and last number, so that they stand on it. */
export const BAR = { height: 142, x: 50, y: 34, prizeRoom: 60, end: 40 };

/** A picture or text, in the middle of something of that size. */
export const middleOf = ({ width, height }: { width: number; height: number }, dy = 0) => ({
  x: width / 2,
  y: height / 2 + dy,
});
