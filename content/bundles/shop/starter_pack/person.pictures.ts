/*
 * Exports the kit's hero pictures with its default settings.
 */
import { heroPictures } from '../../../kit/hero';

export default heroPictures();
