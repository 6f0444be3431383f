import { at, fade, glow, plate, round, sweep } from '../draw';

/** The lighthouse and its keeper's cottage. */

/** Of the tower without its lamp, and half its widths. */
const [HEIGHT, FOOT, NECK] = [250, 41, 27];
const BANDS = 5;

/** Half the width of the tower at a height between 0 and 1. */
const halfAt = (share: number) => FOOT - (FOOT - NECK) * share ** 0.8;

/** A ring around the tower, from one height to another: its edges are round, as seen from below. */
function ring(from: number, to: number): string {
  const [low, high] = [halfAt(from), halfAt(to)];
  const [bottom, top] = [-HEIGHT * from, -HEIGHT * to];
  return `M${round(-low)} ${round(bottom)}L${round(-high)} ${round(top)}Q0 ${round(top - 9)} ${round(high)} ${round(top)}L${round(low)} ${round(bottom)}Q0 ${round(bottom - 9)} ${round(-low)} ${round(bottom)}Z`;
}

/** The room of the lamp with its gallery, 0, 0 being the top of the tower. */
function lantern(): string {
  const rails = [-36, -18, 0, 18, 36].map((x) => plate(x, -12, 4, 24, 2, 'fill="#0F5468"'));
  return [
    `<circle cy="-34" r="84" fill="${glow('#FFF6C4/.85', '#FFF6C4/.3@.45', '#FFF6C4/0')}"/>`,
    plate(0, -30, 46, 52, 8, `fill="${fade('#FFFBE0', '#FFD95A')}"`),
    '<path d="M-8 -56V-6M8 -56V-6" stroke="#0F5468" stroke-width="4"/>',
    plate(0, -30, 46, 52, 8, 'fill="none" stroke="#0F5468" stroke-width="5"'),
    `<path d="M-36 -54C-32 -76 -14 -90 0 -92C14 -90 32 -76 36 -54Q0 -46 -36 -54Z" fill="${fade('#FF9A85', '#D8433F')}"/>`,
    '<path d="M-22 -68Q-14 -80 -4 -83" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".6"/>',
    `<circle cy="-96" r="7" fill="${fade('#FFE680', '#F6A21B')}"/>`,
    ...rails,
    plate(0, -25, 80, 5, 2.5, 'fill="#0F5468"'),
    plate(0, 3, 90, 14, 7, 'fill="#0A4557"'),
    plate(0, 0, 90, 11, 5.5, `fill="${fade('#FFFFFF', '#CFE3EE')}"`),
  ].join('');
}

/** 350 high with its lamp, its foot at 0, 0. */
export function lightTower(): string {
  const red = [0, 2, 4].map((band) => ring(band / BANDS, (band + 1) / BANDS)).join('');
  return [
    `<path d="${ring(0, 1)}" fill="${fade('#FFFFFF', '#EAF3F6')}"/>`,
    `<path d="${red}" fill="${fade('#FF7F6E', '#DF4545')}"/>`,
    `<path d="${ring(0, 1)}" fill="${sweep('#4A2A5E/.24', '#FFFFFF/.25@.34', '#FFFFFF/0@.55', '#4A2A5E/.28')}"/>`,
    ...[0.34, 0.72].map((share) => plate(0, -HEIGHT * share, 15, 24, 7.5, 'fill="#0F5468"')),
    plate(0, -22, 27, 46, 13, 'fill="#FFFDF0"'),
    plate(0, -20, 19, 40, 9.5, 'fill="#0F5468"'),
    `<ellipse cy="${-HEIGHT + 14}" rx="${NECK + 1}" ry="7" fill="#0F5468" opacity=".3"/>`,
    at({ y: -HEIGHT }, lantern()),
  ].join('');
}

/** Where the keeper lives, 150 wide. */
export function cottage(): string {
  const window = (x: number) =>
    plate(x, -30, 23, 27, 5, 'fill="#2C8CA0"') +
    plate(x, -30, 23, 27, 5, 'fill="none" stroke="#CFE3EE" stroke-width="4"');
  return [
    plate(42, -92, 17, 36, 3, `fill="${fade('#FFFFFF', '#CFE3EE')}"`),
    plate(0, -28, 126, 58, 4, `fill="${fade('#DCEAF0', '#FFFFFF@.4')}"`),
    window(-38),
    window(38),
    plate(0, -21, 22, 42, 8, 'fill="#DF4545"'),
    `<path d="M-52 -98H52Q58 -98 61 -92L77 -54Q78 -49 72 -49H-72Q-78 -49 -77 -54L-61 -92Q-58 -98 -52 -98Z" fill="${fade('#5CA9E0', '#2A6FB8')}"/>`,
    '<path d="M-54 -93H54" stroke="#FFFFFF" stroke-width="3.5" stroke-linecap="round" opacity=".5"/>',
  ].join('');
}
