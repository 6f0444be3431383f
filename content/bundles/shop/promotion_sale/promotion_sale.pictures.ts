import { heap } from '../../../kit/coin';
import { CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { awning, card, groundShadow, hollow } from '../../../kit/wares';
import { UPRIGHT_EXTRA } from './stall';

const wood = `fill="${fade(...CANDY.wood.face)}"`;

function stall(extra: number) {
  const rise = extra / 2;
  const parts = [
    plate(0, -20 - rise, 990, 800, 30, `fill="${fade(...LAGOON)}"`),
    ...[-500, 500].map((x) => plate(x, 0, 40, 880 + extra, 14, wood)),
    plate(0, 388, 1020, 124 + extra, 20, `fill="${CANDY.wood.lip}"`),
    plate(0, 382, 1020, 112 + extra, 20, wood),
    plate(0, 326 - rise, 1064, 30, 14, `fill="${fade('#F2BE80', '#D9935A')}"`),
  ];
  return picture(1070, 910 + extra, parts.join(''));
}

const STRAW = ['#F6CD94', '#DDA060'] as const;
const BOWL = 'M-184 92H184C180 170 160 216 112 222H-112C-160 216 -180 170 -184 92Z';

const line = (path: string, colour: string, width: number, more = '') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" ${more}/>`;

/** Twisted of a dark strand and a light one. */
const rope = (path: string, width: number) =>
  at({ y: 4 }, line(path, CANDY.wood.lip, width)) +
  line(path, CANDY.wood.face[0], width) +
  line(path, STRAW[0], width * 0.62, `stroke-dasharray="${width * 0.5} ${width * 0.85}"`);

/** Each row of the weave is shorter than the one above it, and sags a little. */
const weave = [338, 320, 286, 226].flatMap((width, row) =>
  Array.from({ length: 7 - (row % 2) }, (_, index) => {
    const step = width / (7 - (row % 2));
    const x = (index + 0.5) * step - width / 2;
    const y = 130 + 26 * row - (x / 52) ** 2;
    return at({ x, y, turn: -x / 22 }, plate(0, 0, step - 4, 23, 11, `fill="${fade(...STRAW)}"`));
  }),
);

/** The rewards stand under its handle. */
const basket = [
  groundShadow(224, 170),
  rope('M-176 90C-214 -120 -150 -222 0 -222C150 -222 214 -120 176 90', 18),
  at({ y: 52, scale: 0.72 }, heap(3)),
  `<path d="${BOWL}" fill="${CANDY.wood.face[1]}"/>`,
  ...weave,
  rope('M-182 90Q0 112 182 90', 28),
].join('');

export default {
  stall_png: stall(0),
  stall_vertical_png: stall(UPRIGHT_EXTRA),
  awning_png: picture(1110, 190, at({ y: -92 }, awning(1100, 130, 11))),
  sign_png: picture(
    560,
    130,
    plate(0, 3, 550, 120, 34, `fill="${CANDY.wood.lip}"`) + plate(0, -3, 550, 112, 34, wood),
  ),
  profit_png: picture(84, 44, at({ y: -8, scale: 0.28 }, heap(3))),
  tile_bg: card(110, IVORY.face, IVORY.lip),
  reward_title: hollow('#CDEFEA'),
  basket_png: picture(420, 500, basket),
};
