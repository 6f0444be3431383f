import { picture } from '../../../kit/draw';
import { drawing } from '../../../kit/drawing';

export default { logo_png: picture(700, 223, drawing('logo', 700)) };
