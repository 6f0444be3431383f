/*
 * Builds the leader board skeleton on the upright board.
 */
import { leaderBoard } from '../../../kit/leagues';
import { BOARDS } from '../../../kit/missionBoard';

export default leaderBoard(BOARDS.upright, 'board_vertical_png');
