/*
 * Draws the pictures of the sidebar: the ground under an icon, small badges and the icons
 * themselves. The sidebar's skeletons ask for these pictures by key, so a key renamed here has to
 * change there too. Shapes are placed round the middle of their picture, with y growing downwards.
 */
import { butterflyParts } from '../../../kit/butterfly';
import { IVORY, LAGOON, SHADOW } from '../../../kit/colours';
import { CONCH_CUP } from '../../../kit/dailyCup';
import { at, fade, picture, plate, soft } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { rodOverLagoon } from '../../../kit/fishing';
import { giftBox } from '../../../kit/giftBox';
import { ICONS } from '../../../kit/icons';
import { clayPig, GLASS_STAGES, glassPig, pigPicture } from '../../../kit/pig';
import { bolt, cloud } from '../../../kit/storm';
import { beachBag, crate, marketStall, seaChest, steppingStones, supplyBoat } from '../../../kit/wares';

/**
 * Painted from back to front. The lip is 128 high about 0 and the face 120 about -4, so their tops
 * meet at -64 while 8 of the lip show below the face as its thickness.
 */
const ground = [
  plate(0, 6, 118, 118, 32, `fill="${SHADOW}" opacity=".32" filter="${soft(4)}"`),
  plate(0, 0, 124, 128, 32, `fill="${IVORY.lip}"`),
  plate(0, -4, 124, 120, 32, `fill="${fade(...IVORY.face)}"`),
  plate(0, -4, 118, 114, 29, `fill="none" stroke="${fade('#FFFFFF', '#FFFFFF/0')}" stroke-width="3"`),
].join('');

const icon = (shapes: string) => picture(100, 100, shapes);

/**
 * Each glass pig gets a key by its stage, such as glass_pig_0, which the piggy bank's skeleton
 * builds in the same way from GLASS_STAGES. The 98 given to butterflyParts is the size at which
 * the cup's sidebar icon rigs its butterfly.
 */
export default {
  icon_bg: picture(140, 148, ground),
  icon_text_bg: picture(72, 42, plate(0, 0, 70, 40, 20, `fill="${fade(...LAGOON)}"`)),
  place_bg: picture(
    48,
    46,
    plate(0, 0, 46, 44, 22, 'fill="#FFFFFF"') +
      plate(0, 0, 40, 38, 19, `fill="${fade('#A855D1', '#7B2BA3')}"`),
  ),
  mark_sign: picture(
    12,
    26,
    `${plate(0, -4, 6, 15, 3, 'fill="#FFFFFF"')}<circle cy="8.5" r="3.3" fill="#FFFFFF"/>`,
  ),
  income_coin: picture(42, 42, at({ scale: 0.4 }, ICONS.coin)),
  lock: picture(64, 68, thing('lock', 66)),
  invite_png: icon(giftBox(82)),
  cup_png: icon(CONCH_CUP),
  pig_png: pigPicture(clayPig(), 112),
  ...Object.fromEntries(
    GLASS_STAGES.map((stage) => [`glass_pig_${stage}`, pigPicture(glassPig(stage), 112)]),
  ),
  ...butterflyParts(98),
  storm_cloud_png: picture(104, 68, cloud()),
  lightning_png: picture(56, 84, at({ scale: 0.8 }, bolt())),
  fishing_png: icon(rodOverLagoon()),
  noads_png: icon(at({ scale: 0.92 }, ICONS.noAds)),
  pack_png: icon(beachBag()),
  pack1_png: icon(crate()),
  pack2_png: icon(seaChest()),
  chain_png: icon(steppingStones()),
  supplies_png: icon(supplyBoat()),
  sale_png: icon(marketStall()),
};
