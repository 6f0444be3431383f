/*
 * Draws the hollow behind a timer and the alarm clock beside it. The clock is stacked from back to
 * front: its legs and bells come before the body, which covers their inner ends, and the hands
 * come after the dial and its marks.
 */
import { barHollow } from '../../../kit/bars';
import { at, fade, picture, soft } from '../../../kit/draw';

const leg = (side: number) =>
  `<path d="M${side * 19} 28L${side * 26} 37" stroke="#B02F3C" stroke-width="8" stroke-linecap="round"/>`;
/**
 * The side, -1 or 1, mirrors both place and tilt: the left bell stands at -22, turned by -38.
 */
const bell = (side: number) =>
  at(
    { x: side * 22, y: -28, turn: side * 38 },
    `<path d="M-14 4A14 13 0 0 1 14 4Z" fill="${fade('#FFE680', '#F6A21B')}" stroke="#B8620A" stroke-width="2"/>`,
  );
/**
 * Turned about the middle of the dial, so one stroke serves all four quarters.
 */
const mark = (turn: number) =>
  at({ turn }, '<path d="M0 -20V-17" stroke="#0F5468" stroke-width="3.5" stroke-linecap="round"/>');

/** An alarm clock at ten past ten. */
const clock = [
  `<ellipse cy="38" rx="27" ry="4" fill="#3C2D19" opacity=".3" filter="${soft(2)}"/>`,
  leg(-1),
  leg(1),
  bell(-1),
  bell(1),
  '<circle cy="2.5" r="34" fill="#B02F3C"/>',
  `<circle r="34" fill="${fade('#FF9A85', '#EC4B4B')}"/>`,
  '<path d="M-24 -17A30 30 0 0 1 5 -29.5" fill="none" stroke="#FFFFFF" stroke-width="3.5" stroke-linecap="round" opacity=".6"/>',
  '<circle r="25.5" fill="#B02F3C"/>',
  `<circle cy="1" r="24.5" fill="${fade('#FDEBC4', '#FFFDF4')}"/>`,
  [0, 90, 180, 270].map(mark).join(''),
  '<path d="M-9.5 -5.5L0 0L12 -9" fill="none" stroke="#083442" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>',
  '<circle r="3.6" fill="#EC4B4B"/>',
].join('');

export default {
  timer_bg_png: barHollow(60),
  timer_png: picture(84, 88, clock),
};
