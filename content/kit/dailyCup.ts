import { CANDY } from './colours';
import { at, fade, plate } from './draw';

const EDGE = `stroke="${CANDY.red.lip}" stroke-width="2.2" stroke-linejoin="round"`;
const SHELL = `fill="${fade('#FFE0C8', '#FF8F7B')}" ${EDGE}`;

/** The spire first, so that each whorl lies over the one before. */
const CONCH = [
  `<path d="M-6 -30L0 -44L6 -30Z" ${SHELL}/>`,
  `<path d="M-15 -20Q-14 -33 0 -33Q14 -33 15 -20Z" ${SHELL}/>`,
  `<path d="M-17 -23L-26 -23L-24 -14L-30 -8Q-26 16 -3 38Q2 41 5 35Q30 16 29 -8L24 -14L26 -23L17 -23Q0 -27 -17 -23Z" ${SHELL}/>`,
  `<path d="M3 32Q-6 6 7 -8Q20 -16 23 -3Q22 16 3 32Z" fill="${fade('#D9435A', '#FF9FA8')}" stroke="#FFF3E6" stroke-width="3" stroke-linejoin="round"/>`,
  '<path d="M-20 -8Q-17 8 -8 20M-11 -14Q-11 -4 -8 4" fill="none" stroke="#FFFFFF" stroke-width="2.6" stroke-linecap="round" opacity=".7"/>',
].join('');

/** The prize of the daily cup, a conch on a stand, in a box of 100. */
export const CONCH_CUP = [
  plate(0, 41, 56, 14, 6, `fill="${CANDY.red.lip}"`),
  plate(0, 38, 56, 13, 6, `fill="${fade(...CANDY.red.face)}"`),
  `<path d="M-20 10Q0 22 20 10Q16 22 5 24V28L14 33H-14L-5 28V24Q-16 22 -20 10Z" fill="${fade(...CANDY.gold.face)}" stroke="${CANDY.gold.lip}" stroke-width="2" stroke-linejoin="round"/>`,
  at({ y: -13, turn: -38, scale: 0.98 }, CONCH),
].join('');
