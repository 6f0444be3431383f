/*
 * Draws the goods of a shop as SVG strings. Most functions return bare shapes for others to place,
 * while `card` and `hollow` return finished pictures. Depth comes from the order of painting:
 * contents first, then the front of the bag, crate, basket or boat that hides their lower halves.
 * Small drawings are nested in larger ones, such as `steppingStone` in `steppingStones`, the two
 * parcel halves in `supplyBoat` and `awning` in `marketStall`.
 */
import { chest } from './chest';
import { CANDY, SHADOW } from './colours';
import { at, fade, picture, plate, soft, sweep } from './draw';
import { thing } from './drawing';
import { ICONS } from './icons';

/** What the offers are known by. Each is about 100 across, around 0, 0. */

const STRING = '#E04646';

/**
 * The scale stands last because the usual coin keeps the default; the sea chest and the stall pass
 * smaller ones.
 */
const coin = (x: number, y: number, turn = 0, scale = 0.28) => at({ x, y, scale, turn }, ICONS.coin);
const bulb = (x: number, y: number, turn: number) => at({ x, y, scale: 0.42, turn }, ICONS.bulb);
/**
 * For open lines. Without `fill="none"` SVG would fill the area a curve encloses with black.
 */
const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/**
 * Nine times as wide as high: a radius of 45 gives a half height of 5.
 */
export const groundShadow = (y: number, radius: number) =>
  `<ellipse cy="${y}" rx="${radius}" ry="${radius / 9}" fill="${SHADOW}" opacity=".28" filter="${soft(2)}"/>`;

export function beachBag(): string {
  // Painted twice with the same outline: first the colour, then, over the stripes, a see-through
  // shade that darkens bag and stripes together towards the sides.
  const body = 'M-38 -12H38Q43 -12 42 -6L35 38Q34 45 26 45H-26Q-34 45 -35 38L-42 -6Q-43 -12 -38 -12Z';
  return [
    stroke('M-22 -10C-24 -56 24 -56 22 -10', CANDY.wood.face[1], 5),
    bulb(17, -23, 16),
    coin(-24, -16, -20),
    coin(-5, -20, 10),
    `<path d="${body}" fill="${fade(...CANDY.gold.face)}"/>`,
    '<path d="M-40.7 2H40.7L39.4 10H-39.4ZM-37.2 24H37.2L36 32H-36Z" fill="#FFFDF4" opacity=".85"/>',
    // Round: the light falls on its middle, the rim shades it.
    `<path d="${body}" fill="${sweep('#B8620A/.42', '#B8620A/0@.24', '#FFFFFF/.2@.42', '#B8620A/0@.62', '#B8620A/.42')}"/>`,
    `<path d="M-41.5 -6H41.5L40.5 4H-40.5Z" fill="${fade('#8A3A12/.5', '#8A3A12/0')}"/>`,
    // The nearer handle hangs before the bag.
    stroke('M-20 -9C-20 14 20 14 20 -9', CANDY.wood.face[1], 5.5),
    stroke('M-20 -10C-20 12 20 12 20 -10', '#E5A96B', 3.5),
    plate(0, -9, 88, 9, 4.5, `fill="${CANDY.red.lip}"`),
    plate(0, -10.5, 88, 9, 4.5, `fill="${fade(...CANDY.red.face)}"`),
    plate(-4, -12.6, 68, 1.8, 0.9, 'fill="#FFFFFF" opacity=".55"'),
    at({ y: 24 }, thing('shell', 27)),
  ].join('');
}

/**
 * The coins in the row use their x as their turn too, so they lean outwards, further towards the
 * ends. The boards are 16 high at steps of 17.5, and the darker plate behind them shows through
 * the gaps of 1.5 as joints.
 */
export function crate(): string {
  const wood = `fill="${fade(...CANDY.wood.face)}"`;
  const light = `fill="${fade('#F2BE80', '#D9935A')}"`;
  return [
    bulb(-22, -26, -18),
    at({ x: 24, y: -25, scale: 0.42, turn: 10 }, ICONS.magnifier),
    coin(0, -26, 8),
    ...[-30, -10, 11, 30].map((x) => coin(x, -12, x)),
    plate(0, 18, 84, 54, 5, `fill="${CANDY.wood.lip}"`),
    ...[0, 17.5, 35].map((y) => plate(0, y, 82, 16, 3, wood)),
    plate(0, -5, 68, 12, 0, `fill="${fade('#4A220E/.55', '#4A220E/0')}"`),
    stroke('M-33 39.5L33 -0.5', CANDY.wood.lip, 9),
    stroke('M-33 38L33 -2', '#E5A96B', 9),
    ...[-38, 38].map((x) => plate(x, 18, 13, 58, 4, light)),
    ...[-38, 38].flatMap((x) =>
      [-4, 40].map((y) => `<circle cx="${x}" cy="${y}" r="2" fill="${CANDY.wood.lip}"/>`),
    ),
  ].join('');
}

/**
 * The shell and the coins follow the chest in the list, so they lie before it.
 */
export function seaChest(): string {
  const shell = at({ x: -36, y: 34, turn: -14 }, thing('shell', 28));
  return [at({ y: 3, scale: 0.98 }, chest()), shell, coin(22, 38, -8, 0.22), coin(38, 33, 16, 0.25)].join('');
}

/**
 * Side and top are equal ellipses 9 apart, and the part of the lower one left uncovered reads as
 * the stone's thickness.
 */
export function steppingStone(): string {
  return [
    '<ellipse cy="10" rx="58" ry="21" fill="none" stroke="#FFFFFF" stroke-width="4" opacity=".6"/>',
    '<ellipse cy="7" rx="46" ry="18" fill="#A99775"/>',
    `<ellipse cy="-2" rx="46" ry="18" fill="${fade('#FFFDF4', '#E4D9C3')}"/>`,
  ].join('');
}

/**
 * The stones grow from 0.36 to 0.5 as they come down the picture, which makes the path seem to
 * lead away to the gift.
 */
export function steppingStones(): string {
  return [
    plate(0, 4, 94, 84, 26, `fill="${fade('#6FE0C8', '#1FA598')}"`),
    at({ x: 20, y: -12, scale: 0.36 }, steppingStone()),
    at({ x: -18, y: 5, scale: 0.42 }, steppingStone()),
    at({ x: 10, y: 27, scale: 0.5 }, steppingStone()),
    at({ x: 20, y: -30, scale: 0.38 }, ICONS.gift),
  ].join('');
}

/**
 * Reaches from y -12 to 44. `parcelLid` ends at -6, so the two overlap by 6 and close without a
 * gap when joined unmoved; the strings, both 6 wide at x 0, meet there.
 */
export function parcelBox(): string {
  return (
    plate(0, 16, 76, 56, 7, `fill="${fade('#C9955C@0', '#E6BC85@.25', '#D3A066')}"`) +
    plate(0, 16, 6, 56, 0, `fill="${STRING}"`) +
    plate(21, 26, 19, 13, 3, 'fill="#FFFDF4"') +
    stroke('M16 24H26M16 28H22', '#C9955C', 1.6)
  );
}

export function parcelLid(): string {
  return (
    plate(0, -16, 86, 20, 6, `fill="${fade('#F6D9A8', '#E2B47A')}"`) +
    plate(0, -16, 6, 20, 0, `fill="${STRING}"`) +
    stroke('M0 -27C-26 -52 -34 -24 0 -27C26 -52 34 -24 0 -27M0 -27L-13 -14M0 -27L13 -14', STRING, 4.5)
  );
}

/**
 * The parcels come before the hull because their undersides, at about 19 and 18, reach below its
 * upper edge at 14 and have to be hidden.
 */
export function supplyBoat(): string {
  const parcel = parcelBox() + parcelLid();
  return [
    at({ x: -14, y: -10, scale: 0.66, turn: -4 }, parcel),
    at({ x: 26, y: 0, scale: 0.42, turn: 6 }, parcel),
    `<path d="M-48 14H48Q44 42 24 42H-24Q-44 42 -48 14Z" fill="${fade(...CANDY.blue.face)}"/>`,
    plate(0, 15, 98, 8, 4, 'fill="#FFFDF4"'),
  ].join('');
}

/** Red and white stripes with a scalloped edge; its top is at 0. */
export function awning(width: number, height: number, stripes: number): string {
  // The upper edge has 0.88 of the lower one's width, so the stripes spread towards the viewer.
  const [step, narrow] = [width / stripes, 0.88];
  // Even stripes are red, so an odd number of them ends in red on both sides.
  const stripe = (index: number) => {
    const [left, right] = [index * step - width / 2, (index + 1) * step - width / 2];
    const face = index % 2 ? fade('#FFFFFF', '#F6E7CF') : fade(...CANDY.red.face);
    // Runs from the right corner back to the left as half an ellipse that hangs below `height`.
    // With a width of 96 and 5 stripes, a step is 19.2 and the scallop adds 8.
    const edge = `A${step / 2} ${step / 2.4} 0 0 1 ${left} ${height}`;
    return `<path d="M${left * narrow} 0H${right * narrow}L${right} ${height}${edge}Z" fill="${face}"/>`;
  };
  return Array.from({ length: stripes }, (_, index) => stripe(index)).join('');
}

export function marketStall(): string {
  const wood = `fill="${fade(...CANDY.wood.face)}"`;
  // The coins are painted before the basket, which hides their lower parts. It ends at y 24, just
  // behind the counter, whose upper edge is at 23, so it seems to stand on it.
  const basket = (x: number) =>
    coin(x - 6, 6, -10, 0.2) +
    coin(x + 6, 4, 12, 0.2) +
    `<path d="M${x - 17} 8H${x + 17}L${x + 13} 24H${x - 13}Z" fill="${fade('#F2BE80', '#C98446')}"/>`;
  return [
    ...[-39, 39].map((x) => plate(x, 2, 6, 80, 3, wood)),
    basket(-18),
    basket(18),
    plate(0, 34, 92, 22, 6, wood),
    at({ y: -44 }, awning(96, 24, 5)),
  ].join('');
}

/** A card to be stretched. */
export function card(size: number, face: readonly string[], lip: string): string {
  // Leaves a margin of 4 all round. The face is 10 shorter than the lip and 5 higher, so their
  // upper edges meet and 10 of the lip show below. `face` needs at least two colours; further ones
  // are ignored.
  const side = size - 8;
  return picture(
    size,
    size,
    plate(0, 0, side, side, 32, `fill="${lip}"`) +
      plate(0, -5, side, side - 10, 32, `fill="${fade(`${face[0]}@0`, `${face[1]}@.4`)}"`) +
      plate(
        0,
        -5,
        side - 8,
        side - 18,
        28,
        `fill="none" stroke="${fade('#FFFFFF/.9', '#FFFFFF/0@.4')}" stroke-width="3"`,
      ),
  );
}

/** A sunk place to be stretched. */
export const hollow = (colour: string) => picture(64, 64, plate(0, 0, 62, 62, 24, `fill="${colour}"`));
