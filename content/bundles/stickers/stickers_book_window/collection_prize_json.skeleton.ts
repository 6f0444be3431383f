/*
 * Gives the prize picture a still idle and a breathing animation.
 */
import { breathe, moving, STILL } from '../../../kit/stickerMotions';

export default moving(56, 56, 'collection_prize_png', { idle: STILL, animation: breathe(1.1, 1) });
