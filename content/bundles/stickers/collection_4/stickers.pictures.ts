/*
 * Exports the pictures that the kit's collection helper draws for 4.
 */
import { drawCollection } from '../../../kit/stickerCollections';

export default drawCollection(4);
