import { CANDY } from '../../../kit/colours';
import { at, picture } from '../../../kit/draw';
import { BOARDS, boardPicture } from '../../../kit/missionBoard';
import { line } from '../../../kit/signs';
import { slab } from '../../../kit/slab';
import { LIANAS } from '../../../kit/windows';

export default {
  board_png: boardPicture(BOARDS.wide),
  board_vertical_png: boardPicture(BOARDS.upright),
  leaves_png: LIANAS.title(),
  league_arrow_png: picture(
    130,
    90,
    at({ y: -4 }, slab({ width: 108, height: 64 }, CANDY.blue), line('M-7 -15L9 0L-7 15', 10)),
  ),
};
