/*
 * Exports one picture, image, drawn entirely by the kit's poster helper.
 */
import { poster } from '../../../../kit/posters';

export default { image: poster('quillery', 'ru') };
