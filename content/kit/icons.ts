/*
 * Gathers the icons as finished SVG strings under their names, made once on loading. Some come
 * from other modules or from stored drawings, some are painted here, and a few join others: later
 * shapes lie on top, so `noAds` is the video sign with a slash over it.
 */
import { coin } from './coin';
import { at, fade } from './draw';
import { thing } from './drawing';
import { giftBox } from './giftBox';
import { magnifier } from './magnifier';
import { goldStar } from './star';

/** Rewards and boosters, drawn 100 wide and high around 0, 0, so that all of them can be shown in every size. */

const bars = '<rect x="-42" y="-28" width="84" height="56" rx="9" fill="#0A3D4E"/>';

/**
 * The face runs from y -38 to 33, and the dark block behind it to 40, which leaves a lower edge of
 * 7. What lies on the face is centred at -2.5, the middle of its height.
 */
const video = [
  '<rect x="-50" y="-36" width="100" height="76" rx="16" fill="#083442"/>',
  `<rect x="-50" y="-38" width="100" height="71" rx="16" fill="${fade('#2A6E86', '#0F5468')}"/>`,
  at({ y: -2.5 }, bars),
  '<circle cy="-2.5" r="21" fill="#FFFDF4"/>',
  '<path d="M-6 -12.5L10.5 -2.5L-6 7.5Z" fill="#EC4B4B" stroke="#EC4B4B" stroke-width="4.5" stroke-linejoin="round"/>',
].join('');
/**
 * The same line twice: red, 9 wide, over cream, 16 wide, which leaves a rim of 3.5 on either side.
 */
const slash = [
  '<path d="M-36 32L36 -32" stroke="#FFFDF4" stroke-width="16" stroke-linecap="round"/>',
  '<path d="M-36 32L36 -32" stroke="#EC4B4B" stroke-width="9" stroke-linecap="round"/>',
].join('');

export const ICONS = {
  coin: at({ scale: 1.02 }, coin()),
  /** The sign of every video. */
  video,
  noAds: video + slash,
  bulb: thing('bulb', 108),
  magnifier: at({ scale: 1.2 }, magnifier()),
  star: goldStar(),
  lightning: thing('lightning', 104),
  wand: thing('wand', 100),
  hammer: thing('hammer', 98),
  worker: thing('worker', 100),
  carrot: thing('carrot', 98),
  cookie: thing('cookie', 104),
  gift: giftBox(92),
  shuffle: [
    '<circle cy="5" r="46" fill="#0A4557"/>',
    `<circle r="46" fill="${fade('#3FA5BC', '#1C7A93')}"/>`,
    '<path d="M-34 -22A42 42 0 0 1 34 -22" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".4"/>',
    at(
      { scale: 1.05 },
      '<path d="M-28 -15H-20C-6 -15 2 15 16 15H26M-28 15H-20C-15 15 -11 11 -7 5.5M3 -6C7 -11 11 -15 16 -15H26M20 -23L28 -15L20 -7M20 7L28 15L20 23" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
  ].join(''),
  /** Several boosters at once. */
  boosters: [
    at({ x: -20, y: -14, scale: 0.62, turn: -12 }, thing('bulb', 108)),
    at({ x: 18, y: 12, scale: 0.72 }, magnifier()),
  ].join(''),
} as const;

export type IconName = keyof typeof ICONS;
