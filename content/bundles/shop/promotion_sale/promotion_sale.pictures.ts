/*
 * Draws the sale's pictures: both stalls, the awning, the sign, the tile parts and the basket. The
 * stalls use the same StallShape values as their skeletons, so a changed measure reaches both.
 * Parts are joined as strings in painting order, and later ones cover earlier ones.
 */
import { heap } from '../../../kit/coin';
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { awning, card, groundShadow, hollow } from '../../../kit/wares';
import { calcPictureHeight, LOW, type StallShape, TALL } from './stall';

const wood = `fill="${fade(...CANDY.wood.face)}"`;

/** Open at the back, so that sea and sky show between the tiles. */
function stall(shape: StallShape): string {
  const height = calcPictureHeight(shape);
  // Zero is the middle of the picture and y grows downwards. For LOW the height is 940, so the
  // counter begins at 340 and the sea fills the 810 above it, from -470 to 340.
  const counter = height / 2 - shape.counter;
  const open = height - shape.counter;
  const sea = fade('#6CC3E6', '#D5F5EE@.52', '#3FAFC4@.53', '#8FDBD6');
  const parts = [
    plate(0, counter - open / 2, 980, open, 0, `fill="${sea}"`),
    plate(0, 90 - height / 2, 980, 180, 0, `fill="${fade('#0F5468/.7@.3', '#0F5468/0')}"`),
    ...[-500, 500].map((x) => plate(x, 0, 40, height, 14, wood)),
    plate(0, counter + shape.counter / 2, shape.width, shape.counter, 20, `fill="${CANDY.wood.lip}"`),
    plate(0, counter + shape.counter / 2 - 6, shape.width, shape.counter - 12, 20, wood),
    plate(0, counter + 5, shape.width + 44, 30, 14, `fill="${fade('#F2BE80', '#D9935A')}"`),
  ];
  return picture(shape.width + 50, height, parts.join(''));
}

const STRAW = ['#F6CD94', '#DDA060'] as const;
/**
 * Runs from y 92 to 222; the export lifts it by 126, to -34 and 96, inside a picture 220 high.
 */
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
    // Rows hold 7, 6, 7 and 6 strips, which staggers the joints. In the first row a step is about
    // 48.3, so x runs from -144.9 to 144.9, and y is 122.2 at the ends against 130 in the middle.
    const step = width / (7 - (row % 2));
    const x = (index + 0.5) * step - width / 2;
    const y = 130 + 26 * row - (x / 52) ** 2;
    return at({ x, y, turn: -x / 22 }, plate(0, 0, step - 4, 23, 11, `fill="${fade(...STRAW)}"`));
  }),
);

/**
 * Drawn for the left side only; the basket mirrors it with a scale of -1.
 */
const handle = 'M-172 92C-214 34 -150 6 -120 74';

/** The rewards stand above it. */
const basket = [
  groundShadow(224, 170),
  rope(handle, 16),
  at({ scale: [-1, 1] }, rope(handle, 16)),
  at({ y: 52, scale: 0.72 }, heap(3)),
  `<path d="${BOWL}" fill="${CANDY.wood.face[1]}"/>`,
  ...weave,
  rope('M-182 90Q0 112 182 90', 28),
].join('');

export default {
  stall_png: stall(LOW),
  stall_vertical_png: stall(TALL),
  awning_png: picture(1110, 190, at({ y: -92 }, awning(1100, 130, 11))),
  sign_png: picture(
    560,
    130,
    plate(0, 3, 550, 120, 34, `fill="${CANDY.wood.lip}"`) + plate(0, -3, 550, 112, 34, wood),
  ),
  tile_bg: card(110, IVORY.face, IVORY.lip),
  reward_title: hollow('#CDEFEA'),
  basket_png: picture(410, 220, at({ y: -126 }, basket)),
};
