/*
 * Lets the whole pack picture breathe in its only animation.
 */
import { breathe, moving } from '../../../kit/stickerMotions';

export default moving(360, 400, 'pack_png', { animation: breathe(1.04, 2.4) });
