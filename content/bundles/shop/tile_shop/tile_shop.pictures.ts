/*
 * Draws the shop's pictures as SVG strings, keyed by the frame names that tiles and window ask
 * for. Small helpers place coins, chests and boosters, and larger ones set them on a glow in a
 * picture of fixed size. Whatever is joined later is painted over what came before, so the order
 * of the pieces decides what stands in front. The tests count the booster icons in the packs, so
 * these must match what is sold.
 */
import { chest, openBox, openLid } from '../../../kit/chest';
import { heap, lyingCoin } from '../../../kit/coin';
import { CANDY, type Candy, IVORY, LAGOON } from '../../../kit/colours';
import { at, fade, glow, once, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { ICONS } from '../../../kit/icons';
import { FAR_LEAVES, type FrondLook, frond, LEAVES } from '../../../kit/palms';
import { royalCrown } from '../../../kit/royalCrown';
import { slab } from '../../../kit/slab';
import { spark } from '../../../kit/sparkles';
import { beachBag, crate, seaChest } from '../../../kit/wares';
import { CARD_MARGIN, TILE } from './tileParts';

/** Only as wide as its corners need: the tiles stretch its middle. */
function card(look: Candy): string {
  // A face of 290 and a lip of 10 make up the tile's height of 300. With corners of 30, a strip of
  // 40 remains in the middle to stretch.
  const face = { width: 100, height: TILE.height - 10, radius: 30, lip: 10 };
  // Comes to 116 by 324. The margins are those that tile adds to the card's size, so the height is
  // shown unscaled.
  const size = [face.width + CARD_MARGIN.x, TILE.height + CARD_MARGIN.y] as const;
  return picture(...size, at({ y: -9 }, slab(face, { ...look, gloss: 0 })));
}

function titlePlate({ face, lip }: Candy): string {
  // The lip is painted first and reaches down to 29, the face over it only to 25, so a rim of 4
  // shows below.
  const shapes =
    plate(0, 2, 390, 54, 27, `fill="${lip}"`) + plate(0, -1, 390, 52, 26, `fill="${fade(...face)}"`);
  return picture(396, 62, shapes);
}

/**
 * Fades to nothing at its rim. The radius has to stay within half the picture's height, as 65 does
 * for 130 and 108 for 220, or the glow would be cut off.
 */
const halo = (radius: number) =>
  `<circle r="${radius}" fill="${glow('#FFD24A/.6', '#FFD24A/.4@.6', '#FFD24A/0')}"/>`;
const coins = (...shapes: string[]) => picture(250, 130, halo(65) + shapes.join(''));
const lying = (x: number, y: number, scale = 0.62) => at({ x, y, scale }, once('lyingCoin', lyingCoin));
/**
 * Higher values of y lie further down in these pictures.
 */
const pile = (rows: number, y: number, scale: number) => at({ y, scale }, heap(rows));
/**
 * Built from the bottom up, each coin 9 higher and every second one 2 to the right. For stack(24,
 * 30, 3) they lie at (24, 30), (26, 21) and (24, 12).
 */
const stack = (x: number, y: number, count: number) =>
  Array.from({ length: count }, (_, index) => lying(x + (index % 2) * 2, y - index * 9)).join('');
const standing = (x: number, y: number, scale: number) => at({ x, y, scale, turn: -8 }, ICONS.coin);
/**
 * The lid goes first so that the box is painted over it.
 */
const openChest = (y: number, scale: number) => at({ y, scale }, openLid(), openBox());

const few = coins(stack(24, 30, 3), standing(-22, 14, 0.66));
const some = coins(stack(0, 18, 6), stack(-50, 32, 3), stack(50, 32, 4), standing(-6, 28, 0.56));
/**
 * The short stacks and the standing coin come last, since they stand nearer and partly hide the
 * tall ones.
 */
const many = coins(
  ...[stack(-28, 12, 6), stack(28, 12, 7), stack(-78, 30, 3), stack(78, 30, 4)],
  ...[stack(-32, 40, 2), stack(34, 40, 3), standing(0, 32, 0.54)],
);
const boxful = coins(at({ y: 2, scale: 1.2 }, chest()), stack(-72, 40, 3), stack(72, 40, 2));
/**
 * The coins at the foot of the chest must follow it, or the box would cover them.
 */
const treasure = coins(
  ...[stack(-68, 24, 6), stack(68, 24, 7), openChest(10, 1.12)],
  ...[stack(-92, 40, 3), stack(92, 40, 3), lying(-44, 43), lying(46, 43)],
);

const magnifier = at({ x: 74, y: 14, scale: 0.66 }, ICONS.magnifier);
/**
 * Takes the magnifier's place in a pack without expensive boosters. Such a pack then shows two
 * bulbs and has to sell at least two cheap or medium ones.
 */
const secondBulb = at({ x: 72, y: 8, scale: 0.72, turn: 18 }, ICONS.bulb);

/** Boosters and coins around a centrepiece. It shows each kind of booster that is sold, and no other. */
function pack(middle: string, right = magnifier): string {
  // Every pack shows this bulb, so each must contain a cheap or medium booster.
  const bulb = at({ x: -72, y: 8, scale: 0.72, turn: -18 }, ICONS.bulb);
  // The heap of coins comes last and covers the foot of the centrepiece.
  return picture(230, 220, halo(108) + bulb + right + middle + pile(1, 84, 0.66));
}

/** What the side icon and the window show too. It holds what is sold already. */
const starterPack = (ware: string) => picture(230, 220, halo(108) + at({ y: 2, scale: 1.9 }, ware));

/** Three fronds from one root below the picture's edge. */
const tuft = (x: number, top: number, colours: FrondLook['colours']) =>
  [-1, 1, 0.15]
    .map((side) => {
      // The outer fronds end 30 below top and the middle one only 4.5, so for a top of -48 the
      // tips are at -18 and -43.5.
      const tip = top + 30 * Math.abs(side);
      // The root at 80 is well below the lower edge of a picture 110 high, which ends at 55, so
      // the point where the fronds meet stays out of sight.
      return frond([x, 80], [x + side * 30, tip + 20], [x + side * 110, tip], {
        width: 50,
        leaflets: 14,
        droop: 0.04,
        colours,
      });
    })
    .join('');

/**
 * The far row is painted first. The near one is shifted by 75, half the distance between tufts,
 * and so fills the gaps. The outermost far tufts stand right on the edges of the 750 wide picture
 * and carry the hedge out to both sides.
 */
const hedge = [
  ...[-375, -225, -75, 75, 225, 375].map((x) => tuft(x, -48, FAR_LEAVES)),
  ...[-300, -150, 0, 150, 300].map((x) => tuft(x, -26, LEAVES)),
  at({ x: -226, y: 20, turn: -14 }, thing('hibiscus', 64)),
  at({ x: 232, y: 26, turn: 20 }, thing('hibiscus', 52)),
];

/**
 * The keys serve as frame names, so renaming one means changing whoever looks it up, as
 * 'prem_crown' in the subscription's source. Gold and coins share drawings, but large coins get
 * the treasure where large gold gets the closed chest.
 */
export default {
  tile_bg_png: card(IVORY),
  wide_tile_bg_png: card(IVORY),
  offer_tile_bg_png: card({ face: ['#FFF3B8', '#FFD465'], lip: '#D98A12' }),
  prem_tile_bg_png: card({ face: ['#FCF4FF', '#E6C8F7'], lip: '#A566CB' }),
  shop_title: titlePlate(CANDY.red),
  shop_title_off: titlePlate(CANDY.sand),
  pack_shop_title: titlePlate(CANDY.lagoon),
  pack_shop_title_off: titlePlate(CANDY.sand),
  prem_title_bg: titlePlate(CANDY.purple),
  prem_crown: picture(60, 46, at({ y: 2, scale: 0.46 }, royalCrown())),
  prem_tile_icon: picture(
    230,
    220,
    halo(108) + pile(2, 54, 0.78) + at({ y: -26, scale: 1.5, turn: -6 }, royalCrown()),
  ),
  limit_bg_png: picture(
    220,
    46,
    plate(0, 0, 216, 42, 21, `fill="${fade(...LAGOON)}" stroke="#FFE27A" stroke-width="3"`),
  ),
  // Stretched over the whole width, and as high as the band with the edge of the screen.
  shop_header_up_png: picture(
    16,
    128,
    `<rect x="-8" y="-64" width="16" height="128" fill="${fade('#FF9A85', '#EC4B4B')}"/>`,
  ),
  shop_header_down_png: picture(
    16,
    22,
    `<rect x="-8" y="-11" width="16" height="10" fill="#B02F3C"/><rect x="-8" y="-1" width="16" height="12" fill="${fade('#3C2D19/.32', '#3C2D19/0')}"/>`,
  ),
  shop_bg_bottom_png: picture(750, 110, hedge.join('')),
  video_screen_png: picture(130, 104, at({ scale: 1.24 }, ICONS.video)),
  video_coin_png: picture(62, 62, at({ scale: 0.56 }, ICONS.coin)),
  spark_png: spark(36),

  shop_gold_very_small_png: few,
  shop_gold_small_png: some,
  shop_gold_medium_png: many,
  shop_gold_large_png: boxful,
  shop_gold_huge_png: treasure,
  shop_coins_very_small_png: few,
  shop_coins_small_png: some,
  shop_coins_medium_png: many,
  shop_coins_large_png: treasure,
  pack500_png: pack(standing(0, 30, 0.9), secondBulb),
  pack1800_png: pack(at({ y: 20, scale: 1.1 }, ICONS.gift)),
  pack3800_png: pack(at({ y: 26, scale: 1.2 }, chest())),
  pack6000_png: pack(openChest(24, 1.25)),
  pack25000_png: pack(openChest(24, 1.25) + at({ y: -70, scale: 0.7 }, royalCrown())),

  // An offer is listed in the shop only if a picture has its name.
  pack: starterPack(beachBag()),
  pack1: starterPack(crate()),
  pack2: starterPack(seaChest()),
  noads: picture(230, 220, halo(108) + pile(1, 84, 0.66) + at({ y: -14, scale: 1.6 }, ICONS.noAds)),
};
