/*
 * Gives the gray frame a card's size and one motionless animation.
 */
import { moving, STILL } from '../../../kit/stickerMotions';
import { CARD } from '../../../kit/stickers';

export default moving(CARD.width, CARD.height, 'gray_frame_png', { animation: STILL });
