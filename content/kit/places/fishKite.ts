/*
 * Draws two cloth fish on one mast. A single fish shape, with its mouth as origin, is coloured by
 * a tuple and then shifted, scaled and tilted by the mast, so both kites share their outline and
 * scales.
 */
import { at, fade } from '../draw';

/** Kites of cloth that swim in the wind. */

type Colours = readonly [back: string, belly: string, fin: string];

const CORAL: Colours = ['#FF9A85', '#E8494B', '#FFE27A'];
const BLUE: Colours = ['#5CC4F5', '#1F7FD0', '#FFFDF4'];

const BODY =
  'M0 -21C40 -35 82 -32 118 -14C132 -7 142 -16 170 -36C162 -12 164 6 182 22C154 22 136 10 118 12C84 28 40 28 0 19Z';
const SCALES =
  'M56 -24q10 6.5 0 13q10 6.5 0 13q10 6.5 0 13M75 -23q10 6.5 0 13q10 6.5 0 13q10 6.5 0 13M94 -15q9 6 0 12q9 6 0 12M111 -9q8 5 0 10';

/** Hangs by its mouth at 0, 0 and is 180 long. */
function fish([back, belly, fin]: Colours): string {
  // The upper fin comes before the body, which hides its root; the lower fin comes after and lies
  // on the flank. The mouth is last, to cover the front edge.
  return [
    `<path d="M58 -27Q78 -54 108 -48Q98 -34 104 -19Z" fill="${fin}"/>`,
    `<path d="${BODY}" fill="${fade(back, belly)}"/>`,
    '<path d="M0 -22C14 -27 30 -31 44 -31Q54 -2 42 25C28 25 14 23 0 20Z" fill="#FFFDF4"/>',
    `<path d="${SCALES}" fill="none" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" opacity=".6"/>`,
    `<path d="M60 2Q84 0 92 18Q74 24 60 12Z" fill="${fin}"/>`,
    '<circle cx="25" cy="-8" r="8.5" fill="#3C2D19"/><circle cx="23" cy="-11" r="3" fill="#FFFFFF"/>',
    `<ellipse cx="1" cy="-1" rx="6" ry="21" fill="${belly}"/>`,
  ].join('');
}

/** A mast that stands in the water at 0, 0, with two fish below its top. */
export function kiteMast(height: number): string {
  // Both kites are measured from the top: at height 200 their mouths are at -160 and -90. A short
  // mast therefore brings the lower one down to the water.
  return [
    '<ellipse cy="2" rx="14" ry="3.5" fill="#FFFFFF" opacity=".55"/>',
    `<rect x="-4" y="${-height}" width="8" height="${height}" rx="4" fill="${fade('#E3A972', '#8A5533')}"/>`,
    `<circle cy="${-height}" r="10" fill="${fade('#FFE680', '#F6A21B')}"/>`,
    at({ x: 5, y: 40 - height, turn: 3 }, fish(CORAL)),
    at({ x: 5, y: 110 - height, scale: 0.84, turn: -3 }, fish(BLUE)),
  ].join('');
}
