/** What the prefabs and their components both count with. */

export const bundle = 'weekly_goals';
export const frame = (key: string) => ({ bundle, frame: key });

/** Width of the goals and of the bar. On a phone held sideways they stand side by side. */
export const WIDTH = { narrow: 610, square: 940 };
export const ROW = { height: 116, step: 118, panelWidth: 150, textX: 110 };
export const PANEL = { width: ROW.panelWidth, height: 88 };
export const FLAG = { width: 80, height: 100 };
/** `end` is what the bar has beyond its first and last number, so that they stand on it. */
export const BAR = { height: 140, x: 50, y: 34, prizeRoom: 60, end: 36 };

/** A picture or text, in the middle of something of that size. */
export const middleOf = ({ width, height }: { width: number; height: number }, dy = 0) => ({
  x: width / 2,
  y: height / 2 + dy,
});
