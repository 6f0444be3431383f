import { heap } from '../../../kit/coin';
import { CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { awning, card, hollow } from '../../../kit/wares';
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

const weave = [-30, 0, 30].flatMap((y, row) =>
  Array.from({ length: 7 - (row % 2) }, (_, index) =>
    plate((index - 3 + (row % 2) / 2) * 54, y + 8, 48, 24, 11, `fill="${fade('#F6CD94', '#DDA060')}"`),
  ),
);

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
  reward_title: hollow('#F6DCA2'),
  basket_png: picture(
    420,
    130,
    plate(0, 6, 396, 110, 30, `fill="${CANDY.wood.face[1]}"`) +
      weave.join('') +
      plate(0, -48, 414, 26, 13, wood),
  ),
};
