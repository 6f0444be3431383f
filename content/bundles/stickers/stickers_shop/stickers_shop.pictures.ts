/*
 * Draws a small fan of packs for each of the three chests, plus a plain card and a ribbon with
 * rounded ends.
 */
import { type CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { slab } from '../../../kit/slab';
import { pack } from '../../../kit/stickers';

/**
 * Each number in sides places one pack: -0.6 gives x -24, y 3.6 and a turn of -7.8 degrees. Later
 * packs lie on top, so the gold chest names 0 last to keep its upright pack in front.
 */
const packs = (colour: keyof typeof CANDY, sides: readonly number[]) =>
  picture(
    230,
    220,
    sides
      .map((side) => at({ x: side * 40, y: Math.abs(side) * 6, turn: side * 13, scale: 0.56 }, pack(colour)))
      .join(''),
  );

export default {
  stickers_chest_2: packs('blue', [-0.3]),
  stickers_chest_1: packs('purple', [-0.6, 0.6]),
  stickers_chest_0: packs('gold', [-1, 1, 0]),
  card_png: picture(
    680,
    280,
    at({ y: -8 }, slab({ width: 668, height: 258, radius: 36, lip: 9 }, { ...IVORY, gloss: 0 })),
  ),
  ribbon_png: picture(390, 52, plate(0, 0, 390, 52, 26, `fill="${fade(...LAGOON)}"`)),
};
