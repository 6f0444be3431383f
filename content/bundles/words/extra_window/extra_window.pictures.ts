/*
 * Draws the same jar on a round lagoon at several fill levels, all 420 by 230 so that they can
 * replace one another.
 */
import { at, fade, picture } from '../../../kit/draw';
import { cookies, jarBack, jarFront, jarLid } from '../../../kit/jar';

/** On paper alone nobody would see the glass. */
const lagoon = `<circle r="113" fill="#D29C58"/><circle r="108" fill="${fade('#0B5872', '#2AA6C6')}"/>`;

/**
 * Without a count, cookies gets undefined and falls back on its own default.
 */
function banner(count?: number): string {
  // From back to front: the cookies must lie between the two glass layers.
  const jar = [jarBack(), cookies(count), jarFront(), at({ y: -92 }, jarLid())].join('');
  return picture(420, 230, lagoon + at({ scale: 0.66 }, jar));
}

export default {
  extra_words_banner_empty_png: banner(0),
  extra_words_banner_few_png: banner(1),
  extra_words_banner_half_png: banner(3),
  extra_words_banner_most_png: banner(5),
  extra_words_banner_png: banner(),
};
