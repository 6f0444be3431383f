/*
 * Draws the boards, title, leaves and ground of the leaders window; both boards use the `BOARDS`
 * measures their skeletons use.
 */
import { BOARDS, boardPicture, groundPicture, titlePicture } from '../../../kit/missionBoard';
import { LIANAS } from '../../../kit/windows';

export default {
  board_png: boardPicture(BOARDS.wide),
  board_vertical_png: boardPicture(BOARDS.upright),
  title_png: titlePicture(),
  leaves_png: LIANAS.title(),
  mission_board_bg_png: groundPicture(),
};
