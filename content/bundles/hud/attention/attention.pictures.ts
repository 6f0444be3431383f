import { fade, picture } from '../../../kit/draw';

/** Red says "look here" and means nothing else. It stays empty, since a number may stand on it. */
const badge = [
  '<circle cy="2.5" r="21" fill="#3C2D19" opacity=".35"/>',
  '<circle r="21" fill="#FFFFFF"/>',
  `<circle r="17" fill="${fade('#F2545B', '#DE2C36')}"/>`,
].join('');

export default { attention_png: picture(46, 48, badge) };
