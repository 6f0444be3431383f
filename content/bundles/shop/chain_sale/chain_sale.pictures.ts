import { CANDY, type Candy, IVORY } from '../../../kit/colours';
import { at, fade, glow, picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { clownfish, lilyPad, turtle } from '../../../kit/lagoonLife';
import { spark } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { steppingStone } from '../../../kit/wares';
import { pool } from '../../../kit/water';
import { COLUMN, LOT, ROW } from './measures';

const DEEP = '#14806F';
const arrow = `<path d="M-5 -10L7 0L-5 10" fill="none" stroke="${DEEP}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`;

const PEBBLE =
  'M-6 -139C130 -142 196 -122 202 -22C208 76 160 114 8 116C-140 118 -200 88 -202 -8C-204 -108 -140 -136 -6 -139Z';
const pebble = (look: string) => `<path d="${PEBBLE}" ${look}/>`;

/** A lot's stone, in its ring of foam. */
function stone({ face, lip }: Candy): string {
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

const wave = (x: number, y: number) =>
  `<path d="M${x - 27} ${y}q9 10 18 0q9 10 18 0q9 10 18 0" fill="none" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" stroke-linejoin="round" opacity=".5"/>`;

export default {
  free_tile_bg: stone(IVORY),
  paid_tile_bg: stone({ face: ['#EFE7D5', CANDY.sand.face[1]], lip: CANDY.sand.lip }),
  free_rewards_bg: picture(64, 64, `<circle r="31" fill="${glow('#FFE680', '#FFE680/0')}"/>`),
  paid_rewards_bg: picture(64, 64, `<circle r="31" fill="${glow('#FFFDF4/.7', '#FFFDF4/0')}"/>`),
  water_column_png: pool(
    COLUMN,
    at({ x: 232, y: -400, scale: 0.66 }, lilyPad(true)),
    at({ x: 250, y: -290, scale: 0.4, turn: 130 }, lilyPad(false)),
    at({ x: -236, y: -20, scale: 0.36, turn: 170 }, turtle()),
    at({ x: 214, y: 300, scale: 0.26, turn: 200 }, clownfish()),
    at({ x: 262, y: 372, scale: 0.2, turn: 210 }, clownfish()),
    wave(232, -206),
    wave(-246, -140),
    wave(-222, 92),
    wave(244, 196),
    wave(196, 452),
  ),
  water_row_png: pool(
    ROW,
    at({ x: -240, y: -158, scale: 0.56 }, lilyPad(true)),
    at({ x: 660, y: -168, scale: 0.42, turn: 130 }, lilyPad(false)),
    at({ x: 232, y: 166, scale: 0.27, turn: 80 }, turtle()),
    at({ x: -262, y: 168, scale: 0.24, turn: 84 }, clownfish()),
    at({ x: -180, y: 184, scale: 0.18, turn: 90 }, clownfish()),
    wave(-630, -180),
    wave(230, -172),
    wave(-610, 178),
    wave(620, 180),
  ),
  small_stone_png: picture(64, 64, at({ scale: [0.5, 1.05], y: -4 }, steppingStone())),
  arrow: picture(32, 32, arrow),
  lock_png: picture(76, 80, thing('lock', 74)),
  tick_png: tickBadge(72),
  spark_png: spark(44),
};
