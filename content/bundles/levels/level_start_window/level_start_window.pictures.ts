/*
 * Draws the pictures of the window before a level: a pot of coins, two beaches, and the prizes
 * that stand on them. Chest and coins are composed once and used in two pictures, so a change to
 * them shows in both.
 */
import { openBox, openLid } from '../../../kit/chest';
import { coin, heap } from '../../../kit/coin';
import { at, glow, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { hardLevel } from '../../../kit/levels';
import { LIGHTS, type Light } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { halfStage } from '../../../kit/stage';
import { groundShadow } from '../../../kit/wares';
import { STAGE } from './measures';

const chest = at({ y: 48, scale: 2.4 }, openLid(), openBox());
const coins = at({ x: -112, y: 128, scale: 0.8 }, heap(1)) + at({ x: 116, y: 130, scale: 0.8 }, heap(1));
/**
 * The radius is tripled by the scale: 55 reaches 165.
 */
const shadow = (y: number, radius: number) => at({ y, scale: 3 }, groundShadow(0, radius));
/**
 * The trophy comes second and so lies over the sign.
 */
const sign = at({ scale: 2 }, hardLevel('past')) + at({ y: -6 }, thing('trophy', 150));

/**
 * Both beaches differ in their light alone, so sun and shore stay in place.
 */
const beach = (light: Light) => halfStage({ ...STAGE, light, sun: 20, shore: -60 });

/**
 * Where a box is given, that part of the drawing fills the picture: the chest's 380 by 283 units
 * become 430 by 320, about 1.13 times as large.
 */
export default {
  pot_coins_png: picture(
    380,
    340,
    `<circle cy="-10" r="165" fill="${glow('#FFF6B8/.9', '#FFE680/.5@.6', '#FFE680/0')}"/>${chest}${coins}`,
  ),
  golden_beach_png: beach(LIGHTS.golden),
  dusk_beach_png: beach(LIGHTS.dusk),
  chest_png: picture(430, 320, shadow(142, 55) + chest + coins, {
    x: -190,
    y: -125,
    width: 380,
    height: 283,
  }),
  // Spikes as on the map, with what waits at the end of a hard level.
  hard_sign_png: picture(310, 320, shadow(146, 34) + sign, { x: -150, y: -155, width: 300, height: 310 }),
  coin_png: picture(74, 76, at({ scale: 0.74 }, coin())),
  spark_png: spark(44),
};
