/*
 * Draws the small icons for use inside texts: game icons scaled onto one canvas size, a video sign
 * in two sizes, and round tokens with a white sign. Some keys share a drawing, such as
 * energy_icon_png and speedup_icon_png.
 */
import { CANDY, type CandyName } from '../../../kit/colours';
import { at, fade, picture, plate } from '../../../kit/draw';
import { ICONS, type IconName } from '../../../kit/icons';

/** Icons inside texts. Their sizes are those that the text's signs ("$$", "##" …) count with. */
const icon = (name: IconName) => picture(50, 50, at({ scale: 50 / 108 }, ICONS[name]));

/** With a light rim: it stands on dark plates. */
function videoIcon(size = 50): string {
  // The plate is 112 wide, so this scale makes it span the picture at whatever size: 30 / 112 is
  // about 0.27. Being 90 high, it leaves some room above and below.
  return picture(
    size,
    size,
    at({ scale: size / 112 }, plate(0, 1, 112, 90, 22, 'fill="#FFFDF4"'), ICONS.video),
  );
}

/** A web portal's currency in a price. */
function token(colour: CandyName, sign: string): string {
  const { face, lip } = CANDY[colour];
  // Two discs of one radius, 3 apart, so the lower one shows as an edge along the bottom. Together
  // they reach from y -23 to 24, within the canvas's 25.
  const disc = `<circle cy="2" r="22" fill="${lip}"/><circle cy="-1" r="22" fill="${fade(...face)}"/>`;
  // The sign inherits fill and stroke from this group and names only what differs: the ring of
  // ok_icon_png sets its own fill of none and a stroke of 5.
  const white = `<g fill="#FFFFFF" stroke="#FFFFFF" stroke-width="3" stroke-linejoin="round">${sign}</g>`;
  return picture(50, 50, disc + at({ y: -1 }, white));
}

export default {
  gold_icon_png: icon('coin'),
  coin_icon_png: icon('coin'),
  small_ad_icon_png: videoIcon(30),
  ad_icon_png: videoIcon(),
  energy_icon_png: icon('lightning'),
  instant_worker_icon_png: icon('hammer'),
  wand_icon_png: icon('wand'),
  worker_icon_png: icon('worker'),
  speedup_icon_png: icon('lightning'),
  feed_icon_png: icon('carrot'),
  ok_icon_png: token('wood', '<circle r="8" fill="none" stroke-width="5"/>'),
  kred_icon_png: token('red', '<path d="M0 -10L10 8H-10Z"/>'),
  beans_icon_png: token('green', '<ellipse rx="11" ry="6" transform="rotate(-35)"/>'),
  gems_icon_png: token('purple', '<path d="M-6 -8H6L11 -2L0 10L-11 -2Z"/>'),
  reddit_gold_icon_png: token('gold', '<path d="M0 -11L4 -4L11 0L4 4L0 11L-4 4L-11 0L-4 -4Z"/>'),
};
