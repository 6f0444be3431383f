/*
 * Draws the pictures for the three steps of the guide, and the rays and spark, from the shared
 * kit.
 */
import { openBox, openLid } from '../../../kit/chest';
import { at, picture, plate } from '../../../kit/draw';
import { float } from '../../../kit/fishing';
import { lilyPad, puffer, WATER, waterTile } from '../../../kit/lagoonLife';
import { rays, spark } from '../../../kit/sparkles';

/**
 * The middle float comes last, so it covers the two smaller ones, which lean outwards by 22 and
 * stand 30 lower.
 */
const floats = [-1, 1, 0].map((side) =>
  at({ x: 96 * side, y: 30 * Math.abs(side), turn: 22 * side, scale: side ? 1.8 : 2.5 }, float()),
);

/**
 * Four tiles around the middle. At scale 0.72 the 390 wide water becomes about 281 and fits the
 * picture of 290.
 */
const pond = [
  plate(0, 0, 390, 390, 50, `fill="${WATER}"`),
  at({ x: -90, y: -90 }, waterTile()),
  at({ x: 90, y: -90 }, puffer()),
  at({ x: -90, y: 90 }, lilyPad(true)),
  at({ x: 90, y: 90 }, waterTile()),
];

export default {
  stage_1: picture(330, 290, floats.join('')),
  stage_2: picture(290, 290, at({ scale: 0.72 }, ...pond)),
  stage_3: picture(380, 300, at({ scale: 2.5, y: 28 }, openLid(), openBox())),
  rays_png: rays(256, '#FFE9A8'),
  spark_png: spark(48),
};
