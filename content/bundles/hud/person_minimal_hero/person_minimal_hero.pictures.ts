/*
 * Exports the picture set of bustPictures unchanged.
 */
import { bustPictures } from '../../../kit/bust';

export default bustPictures();
