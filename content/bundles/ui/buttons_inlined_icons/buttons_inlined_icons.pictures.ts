import { at, picture } from '../../../kit/draw';
import { ICONS, type IconName } from '../../../kit/icons';

/** Icons inside texts. Their sizes are those that the text's signs ("$$", "##" …) count with. */
const icon = (name: IconName, size = 50) => picture(size, size, at({ scale: size / 108 }, ICONS[name]));

export default {
  gold_icon_png: icon('coin'),
  coin_icon_png: icon('coin'),
  small_ad_icon_png: icon('video', 30),
  ad_icon_png: icon('video'),
  energy_icon_png: icon('lightning'),
  instant_worker_icon_png: icon('hammer'),
  wand_icon_png: icon('wand'),
  worker_icon_png: icon('worker'),
  speedup_icon_png: icon('lightning'),
  feed_icon_png: icon('carrot'),
};
