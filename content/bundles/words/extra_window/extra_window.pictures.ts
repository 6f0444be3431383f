import { at, fade, picture } from '../../../kit/draw';
import { cookies, jarBack, jarFront, jarLid } from '../../../kit/jar';

/** On paper alone nobody would see the glass. */
const lagoon = `<circle r="113" fill="#D29C58"/><circle r="108" fill="${fade('#0B5872', '#2AA6C6')}"/>`;
const jar = [jarBack(), cookies(), jarFront(), at({ y: -92 }, jarLid())].join('');

export default {
  extra_words_banner_png: picture(420, 230, lagoon + at({ scale: 0.66 }, jar)),
};
