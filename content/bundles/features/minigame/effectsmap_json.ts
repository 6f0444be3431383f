/*
 * Ties the minigame's shuffle effect to the board_shuffle sound.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('minigame', { 'minigame.shuffle': 'board_shuffle' });
