/*
 * Draws the three pictures of the guide's stages, plus the rays and spark that go with them. Each
 * stage is a list of SVG fragments joined into one string, and what comes later in a list is
 * painted over what came before.
 */
import { CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { giftBox } from '../../../kit/giftBox';
import { slab } from '../../../kit/slab';
import { rays, spark } from '../../../kit/sparkles';
import { bolt, boltStar } from '../../../kit/storm';

const closed = plate(0, 0, 98, 98, 20, `fill="${fade(...LAGOON)}" stroke="#3FA5BC" stroke-width="3"`);
const open = slab({ width: 98, height: 92, radius: 20 }, IVORY);
/**
 * Five tiles form a cross. They are 98 wide and stand 106 apart, which leaves gaps of 8 and a
 * total of 2 * 106 + 98 = 310 within the picture's 330. The middle tile comes after its neighbours
 * so that the large star can overlap them.
 */
const crossword = [
  at({ x: -106 }, open),
  at({ y: -106 }, closed),
  at({ y: 106 }, open),
  at({ x: 106 }, closed, at({ scale: 0.78, turn: 8 }, boltStar())),
  closed,
  at({ scale: 1.3, turn: -8 }, boltStar()),
];

/** A stopwatch, of whose hour a quarter has passed. */
const watch = [
  plate(0, -136, 64, 30, 12, `fill="${fade(...CANDY.gold.face)}"`),
  plate(0, -114, 30, 24, 0, `fill="${CANDY.gold.lip}"`),
  `<circle cy="24" r="126" fill="${CANDY.blue.lip}"/><circle cy="16" r="126" fill="${fade('#6FA8FF', '#3563DC')}"/>`,
  `<circle cy="16" r="102" fill="${fade(...IVORY.face)}"/><path d="M0 16V-86A102 102 0 0 1 102 16Z" fill="#BBD8FF"/>`,
  at({ y: 14, scale: 1.7 }, bolt()),
];

const prize = [giftBox(236), at({ x: 98, y: 88, scale: 1.15, turn: 12 }, boltStar())];

export default {
  stage_1: picture(330, 330, crossword.join('')),
  stage_2: picture(270, 310, watch.join('')),
  stage_3: picture(330, 310, prize.join('')),
  rays_png: rays(256, '#A9D0FF'),
  spark_png: spark(48),
};
