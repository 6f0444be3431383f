/*
 * Draws the jar as separate layers, so that a skeleton can put the cookies between back and front
 * and swing the lid alone.
 */
import { picture } from '../../kit/draw';
import { thing } from '../../kit/drawing';
import { cookies, jarBack, jarFront, jarLid } from '../../kit/jar';

export default {
  jar_back_png: picture(236, 280, jarBack()),
  jar_cookies_png: picture(216, 196, cookies(), { x: -108, y: -78, width: 216, height: 196 }),
  jar_front_png: picture(236, 280, jarFront()),
  jar_lid_png: picture(180, 72, jarLid()),
  cookie_png: picture(84, 84, thing('cookie', 84)),
};
