import { CANDY } from '../../../kit/colours';
import { at, picture } from '../../../kit/draw';
import { BOARDS, boardPicture, groundPicture, titlePicture } from '../../../kit/missionBoard';
import { line } from '../../../kit/signs';
import { slab } from '../../../kit/slab';
import { LIANAS } from '../../../kit/windows';

function arrow(pressed: boolean): string {
  const face = slab({ width: 108, height: 64 }, { ...CANDY.blue, pressed });
  const sign = at({ y: pressed ? 4 : 0 }, line('M-7 -15L9 0L-7 15', 10));
  return picture(130, 90, at({ y: -4 }, face, sign));
}

export default {
  board_png: boardPicture(BOARDS.wide),
  board_vertical_png: boardPicture(BOARDS.upright),
  title_png: titlePicture(),
  leaves_png: LIANAS.title(),
  mission_board_bg_png: groundPicture(),
  league_arrow_png: arrow(false),
  league_arrow_on_png: arrow(true),
};
