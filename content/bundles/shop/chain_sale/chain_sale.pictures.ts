/*
 * Draws the pictures of the chain sale: the stones that lots stand on, the water with what lives
 * in it, and the signs and buttons of a lot. The sizes of stones and pools come from the shared
 * measures, so the drawings keep to the layout. Small inhabitants are the kit's drawings scaled
 * down, each in a picture of its own, so that a skeleton can move them one by one.
 */
import { CANDY, type Candy, IVORY } from '../../../kit/colours';
import { at, fade, glow, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { clownfish, lilyPad, turtle } from '../../../kit/lagoonLife';
import { button } from '../../../kit/slab';
import { rays, spark } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { steppingStone } from '../../../kit/wares';
import { pool } from '../../../kit/water';
import { COLUMN, LOT, ROW } from './measures';

const DEEP = '#14806F';
/**
 * Points to the right, as a row needs it; for a column the lot turns it by 90 degrees.
 */
const arrow = `<path d="M-5 -10L7 0L-5 10" fill="none" stroke="${DEEP}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`;

const PEBBLE =
  'M-6 -139C130 -142 196 -122 202 -22C208 76 160 114 8 116C-140 118 -200 88 -202 -8C-204 -108 -140 -136 -6 -139Z';
/**
 * The same outline for all layers of a stone; only the look and the place differ.
 */
const pebble = (look: string) => `<path d="${PEBBLE}" ${look}/>`;

/** A lot's stone, in its ring of foam. */
function stone({ face, lip }: Candy): string {
  // From the back: a shadow 34 lower, the ring of foam at 21, the lip at 17, the face, and a light
  // along the upper edge that fades out halfway. The order matters, as each layer covers most of
  // the one before.
  return picture(
    LOT.width,
    LOT.height,
    [
      at({ y: 34, scale: [1.03, 1] }, pebble(`fill="${DEEP}" opacity=".35"`)),
      at(
        { y: 21, scale: [1.05, 1.04] },
        pebble(`fill="${DEEP}" fill-opacity=".3" stroke="#E2F9EF" stroke-width="4"`),
      ),
      at({ y: 17 }, pebble(`fill="${lip}"`)),
      pebble(`fill="${fade(...face)}"`),
      at(
        { scale: 0.975 },
        pebble(`fill="none" stroke="${fade('#FFFFFF/.9', '#FFFFFF/0@.5')}" stroke-width="4"`),
      ),
    ].join(''),
  );
}

/**
 * Three dips of 18 each, 54 long, or 59 with the round ends.
 */
const wave = `<path d="M-27 0q9 10 18 0q9 10 18 0q9 10 18 0" fill="none" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" stroke-linejoin="round" opacity=".5"/>`;

/**
 * The free and paid backgrounds go by whether a lot is opened, not by its price: a lot that costs
 * money gets the free ones once it can be taken. Both yellow buttons have the same size, so one
 * can stand in for the other when pressed.
 */
export default {
  free_tile_bg: stone(IVORY),
  paid_tile_bg: stone({ face: ['#EFE7D5', CANDY.sand.face[1]], lip: CANDY.sand.lip }),
  free_rewards_bg: picture(64, 64, `<circle r="31" fill="${glow('#FFE680', '#FFE680/0')}"/>`),
  paid_rewards_bg: picture(64, 64, `<circle r="31" fill="${glow('#FFFDF4/.7', '#FFFDF4/0')}"/>`),
  water_column_png: pool(COLUMN),
  water_row_png: pool(ROW),
  lily_flower_png: picture(94, 100, at({ scale: 0.66 }, lilyPad(true))),
  lily_png: picture(58, 64, at({ scale: 0.42 }, lilyPad(false))),
  turtle_png: picture(124, 124, at({ scale: 0.36 }, turtle())),
  fish_png: picture(48, 94, at({ scale: 0.26 }, clownfish())),
  // Turned with its way, which leads to the right.
  wave_png: picture(20, 62, at({ turn: -90 }, wave)),
  small_stone_png: picture(64, 64, at({ scale: [0.5, 1.05], y: -4 }, steppingStone())),
  arrow: picture(32, 32, arrow),
  lock_png: picture(76, 80, thing('lock', 74)),
  tick_png: tickBadge(72),
  spark_png: spark(44),
  rays_png: rays(140, '#FFC93C'),
  yellow_button: button(110, 100, 'gold', { radius: 30 }),
  yellow_button_on: button(110, 100, 'gold', { radius: 30, pressed: true }),
};
