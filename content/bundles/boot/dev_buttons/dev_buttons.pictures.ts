import { CANDY } from '../../../kit/colours';
import { at, fade, picture } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';

const { face, lip } = CANDY.red;

export default {
  icon_error: picture(
    64,
    64,
    `<circle cy="2" r="29" fill="${lip}"/><circle cy="-1" r="29" fill="${fade(...face)}"/>${at({ y: -1, scale: 0.8 }, SIGNS.cross)}`,
  ),
};
