import { picture } from '../../../kit/draw';
import { SIGNS } from '../../../kit/signs';

const icon = (sign: string) => picture(66, 60, sign);

export default {
  info_icon: icon(SIGNS.info),
  sound_on_png: icon(SIGNS.sound),
  sound_off_png: icon(SIGNS.soundOff),
  music_on_png: icon(SIGNS.music),
  music_off_png: icon(SIGNS.musicOff),
  vibro_on_png: icon(SIGNS.vibration),
  vibro_off_png: icon(SIGNS.vibrationOff),
  exit_icon: icon(SIGNS.leave),
};
