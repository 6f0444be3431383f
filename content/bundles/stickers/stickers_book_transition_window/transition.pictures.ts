import { album, icon } from '../../../kit/stickers';

export default { album_png: icon(240, album()) };
