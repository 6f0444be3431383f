/*
 * Draws a cloud with an upward arrow and a ticked badge, and passes it to the shared sign-in
 * pictures. The parts are joined from back to front, with the lip 9 units below the face.
 */
import { CANDY } from '../../../kit/colours';
import { at, fade } from '../../../kit/draw';
import { signInPictures } from '../../../kit/signIn';
import { SIGNS } from '../../../kit/signs';

/**
 * The closing Z draws the flat base, from x 54 back to -54.
 */
const OUTLINE = 'M-54 54A42 42 0 0 1 -62 -29A56 56 0 0 1 46 -36A45 45 0 0 1 54 54Z';
const { blue, green } = CANDY;

/** The progress, safe in a cloud. */
const cloud = [
  `<path d="${OUTLINE}" fill="${blue.lip}" transform="translate(0 9)"/>`,
  `<path d="${OUTLINE}" fill="${fade('#A5E3FF', blue.face[0], blue.face[1])}"/>`,
  '<path d="M-46 -30A42 42 0 0 1 -6 -62" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" opacity=".7"/>',
  '<path d="M-4 30V-20M-26 0L-4 -22L18 0" fill="none" stroke="#FFFFFF" stroke-width="14" stroke-linecap="round" stroke-linejoin="round"/>',
  at(
    { x: 62, y: 52 },
    `<circle cy="4" r="31" fill="${green.lip}"/><circle r="31" fill="${fade(...green.face)}"/>`,
    at({ scale: 0.85 }, SIGNS.tick),
  ),
].join('');

export default signInPictures('happy', cloud);
