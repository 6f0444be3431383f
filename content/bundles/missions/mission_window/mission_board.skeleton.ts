/*
 * Builds the wide mission board's skeleton around its own picture.
 */
import { BOARDS, boardSkeleton } from '../../../kit/missionBoard';

export default boardSkeleton(BOARDS.wide, 'board_png');
