/*
 * Wraps the tooltip's background in a skeleton with a motionless idle.
 */
import { moving, STILL } from '../../../kit/stickerMotions';

export default moving(332, 144, 'tooltip_bg_png', { idle: STILL });
