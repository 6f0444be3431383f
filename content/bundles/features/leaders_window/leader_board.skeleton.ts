/*
 * Builds the leader board skeleton on the wide board.
 */
import { leaderBoard } from '../../../kit/leagues';
import { BOARDS } from '../../../kit/missionBoard';

export default leaderBoard(BOARDS.wide, 'board_png');
