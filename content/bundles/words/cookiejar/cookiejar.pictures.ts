import { picture } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { jarBack, jarFront, jarLid } from '../../../kit/jar';

export default {
  jar_back_png: picture(236, 280, jarBack()),
  jar_front_png: picture(236, 280, jarFront()),
  jar_lid_png: picture(180, 72, jarLid()),
  // The darker edge tells one from the next in the pile.
  cookie_png: picture(84, 84, `<circle cy="1.5" r="39" fill="#A8622F"/>${thing('cookie', 84)}`),
};
