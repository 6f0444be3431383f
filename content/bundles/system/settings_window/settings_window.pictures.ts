/*
 * Draws the backgrounds, avatar parts and icons of the settings window from short path strings and
 * shared signs. The three icon helpers only set the canvas and do not scale, so a sign has to be
 * drawn around the origin and stay within half the canvas each way, its stroke included.
 */
import { CANDY, IVORY, LAGOON } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';
import { portraitRim } from '../../../kit/portrait';
import { dot, filled, line, SIGNS } from '../../../kit/signs';

/**
 * The invite sign needs this extra width: its plus reaches x 29, or 32 with half of its stroke,
 * and the canvas ends at 33.
 */
const icon = (sign: string) => picture(66, 60, sign);
const rowIcon = (sign: string) => picture(60, 60, sign);
const smallIcon = (sign: string) => picture(40, 44, sign);
/**
 * Head and shoulders move together with x. person(-9) spans -27 to 9 and so leaves room for the
 * plus, which starts at 13; person(0) stands in the middle of the default avatar.
 */
const person = (x: number) => dot(x, -12, 11) + filled(`M${x - 18} 20C${x - 18} 0 ${x + 18} 0 ${x + 18} 20Z`);

/**
 * In user_info_bg the white plate ends at y 50 and the tinted one over it at 47.5, which leaves a
 * white edge along the bottom. The on and off icons share one canvas size, so swapping them does
 * not shift the layout.
 */
export default {
  user_info_bg: picture(
    100,
    100,
    plate(0, 1, 100, 98, 38, 'fill="#FFFFFF"') +
      plate(0, -1, 100, 97, 38, `fill="${fade(LAGOON[0], `${LAGOON[1]}@.2`)}"`),
  ),
  line: picture(12, 5, plate(0, 0, 12, 5, 2.5, 'fill="#E6C48E"')),
  avatar_default: picture(76, 76, plate(0, 0, 76, 76, 19, `fill="${fade(...CANDY.sand.face)}"`) + person(0)),
  avatar_frame: portraitRim(IVORY),
  avatar_foreground: picture(
    140,
    140,
    plate(0, 0, 134, 134, 32, 'fill="none" stroke="#FFFDF4" stroke-width="6"'),
  ),
  edit_profile_icon: smallIcon(filled('M-14 15L-11 4L7 -14L15 -6L-3 12Z')),
  copyid_icon: smallIcon(line('M-5 -6H13V15H-5ZM-13 7V-14H5', 4.5)),
  invite_icon: icon(person(-9) + line('M13 -8H29M21 -16V0', 6)),

  save_progress_icon: rowIcon(
    line(
      'M-13 12H-15A11 11 0 0 1 -16 -9A16.5 16.5 0 0 1 16 -9A11 11 0 0 1 15 12H13M0 23V-2M-8 5L0 -3L8 5',
      6,
    ),
  ),
  language_icon: rowIcon(line('M-23 0A23 23 0 1 0 23 0A23 23 0 1 0 -23 0H23M0 -23Q-20 0 0 23Q20 0 0 -23', 5)),
  support_icon: rowIcon(
    line('M-23 -19H23V12H0L-12 23V12H-23Z', 6) + dot(-11, -3, 3.5) + dot(0, -3, 3.5) + dot(11, -3, 3.5),
  ),
  more_games_icon: rowIcon(
    line('M-13 -15H13Q23 -15 26 10Q26 24 12 10H-12Q-26 24 -26 10Q-23 -15 -13 -15ZM-16 -3H-6M-11 -8V2', 5) +
      dot(11, -3, 4),
  ),
  giveup_icon: rowIcon(line('M-16 25V-23', 7) + filled('M-16 -21H21L12 -9L21 3H-16Z')),
  restore_icon: rowIcon(SIGNS.turnBack),

  info_icon: icon(SIGNS.info),
  sound_on_png: icon(SIGNS.sound),
  sound_off_png: icon(SIGNS.soundOff),
  music_on_png: icon(SIGNS.music),
  music_off_png: icon(SIGNS.musicOff),
  vibro_on_png: icon(SIGNS.vibration),
  vibro_off_png: icon(SIGNS.vibrationOff),
  exit_icon: icon(SIGNS.leave),
};
