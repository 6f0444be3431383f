/*
 * Builds the upright mission board's skeleton around its own picture.
 */
import { BOARDS, boardSkeleton } from '../../../kit/missionBoard';

export default boardSkeleton(BOARDS.upright, 'board_vertical_png');
