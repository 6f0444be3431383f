import { at, picture } from '../../kit/draw';
import { cookies, jarBack, jarFront, jarLid } from '../../kit/jar';

/** The jar in the window of extra words, with its lid off. */
const jar = [jarBack(), cookies(), jarFront(), at({ x: 96, y: -96, turn: 24 }, jarLid())].join('');

export default {
  extra_words_banner_png: picture(420, 230, at({ y: 12, scale: 0.78 }, jar)),
};
