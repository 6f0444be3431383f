/*
 * Exports the kit's shared burst of sparks, made with 110.
 */
import { sparkBurst } from '../../../kit/stickerMotions';

export default sparkBurst(110);
