/*
 * Draws one wooden button face, resting and pressed, for both the control and the back button. The
 * four signs are separate pictures, so no face carries one.
 */
import { picture } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';
import { button } from '../../../kit/slab';

const wooden = (pressed = false) => button(98, 104, 'wood', { pressed, radius: 60 });

export default {
  control_button_png: wooden(),
  control_button_on_png: wooden(true),
  back_button_png: wooden(),
  back_button_on_png: wooden(true),
  back_icon_png: picture(60, 60, SIGNS.back),
  fullscreen_icon_png: picture(60, 60, SIGNS.fullscreen),
  menu_icon_png: picture(60, 60, SIGNS.menu),
  home_icon: picture(60, 60, SIGNS.home),
};
