/** White signs for buttons, about 60 wide and high, their middle at 0, 0. */

export const line = (path: string, width: number) =>
  `<path d="${path}" fill="none" stroke="#FFFFFF" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/**
 * The outline has the fill's own white, so it rounds the corners and widens the shape by half of
 * `edge` on each side: the triangle of `play`, drawn from -11 to 18 with an edge of 8, really
 * reaches from -15 to 22.
 */
export const filled = (path: string, edge = 4) =>
  `<path d="${path}" fill="#FFFFFF" stroke="#FFFFFF" stroke-width="${edge}" stroke-linejoin="round"/>`;
export const dot = (x: number, y: number, radius: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="#FFFFFF"/>`;
/** What is switched off is crossed out: colour alone does not say it. */
const slash =
  '<path d="M-25 23L25 -23" fill="none" stroke="#C22F2F" stroke-width="7" stroke-linecap="round"/>';

/**
 * A crossed-out sign ends with `slash`, because later shapes are painted over earlier ones.
 * Without its waves the speaker of `soundOff` is drawn 10 further right than in `sound`, from -14
 * to 12, which brings it back to the middle. The triangle of `play` is placed by weight, not by
 * its box: its corners at -11, -11 and 18 average about -1.
 */
export const SIGNS = {
  cross: line('M-14 -14L14 14M14 -14L-14 14', 10),
  tick: line('M-17 1L-5 13L18 -13', 11),
  plus: line('M-15 0H15M0 -15V15', 10),
  back: line('M9 -20L-11 0L9 20', 11),
  menu: line('M-18 -15H18M-18 0H18M-18 15H18', 9),
  fullscreen: line('M-9 -20H-20V-9M9 -20H20V-9M-9 20H-20V9M9 20H20V9', 8),
  home: `${line('M-23 -1L0 -21L23 -1', 8)}${filled('M-15 4V20H-5V9H5V20H15V4L0 -9Z', 3)}`,
  play: filled('M-11 -17L18 0L-11 17Z', 8),
  question: `${line('M-12 -11A12 12 0 1 1 4 2Q0 5 0 10', 9)}${dot(0, 23, 6)}`,
  turnBack: line('M-6 -20L-18 -9L-6 2M-16 -9H4A13 13 0 0 1 4 17H-8', 8.5),
  shuffle:
    line('M-28 -15H-20C-6 -15 2 15 16 15H26M-28 15H-20C-15 15 -11 11 -7 5.5M3 -6C7 -11 11 -15 16 -15H26', 7) +
    line('M20 -23L28 -15L20 -7M20 7L28 15L20 23', 7),
  info: line('M0 -3V17', 9) + dot(0, -18, 6.5),
  sound: filled('M-24 -8H-13L2 -21V21L-13 8H-24Z') + line('M12 -10Q19 0 12 10M21 -19Q33 0 21 19', 6.5),
  soundOff: filled('M-14 -8H-3L12 -21V21L-3 8H-14Z') + slash,
  music: line('M-9 15V-17L18 -22V10', 7) + dot(-16, 16, 9) + dot(11, 11, 9),
  musicOff: line('M-9 15V-17L18 -22V10', 7) + dot(-16, 16, 9) + dot(11, 11, 9) + slash,
  vibration: line('M-11 -21H11V21H-11Z', 6.5) + line('M-22 -9V9M-30 -4V4M22 -9V9M30 -4V4', 6),
  vibrationOff: line('M-11 -21H11V21H-11Z', 6.5) + slash,
  leave: line('M2 -20H-17V20H2M-3 0H22M12 -11L23 0L12 11', 8),
} as const;
