/*
 * Draws each avatar in two sizes, one for nobody and one for each animal. A new entry in ANIMALS
 * is enough to add both pictures, as long as thing() can draw that name: fox gives avatar_fox and
 * avatar_fox_big.
 */
import { at, fade, picture, plate } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';

const SKY = ['#BDEBFB', '#5CC4F5'];
const LEAF = ['#DDF6BE', '#8BDD7A'];
const SUN = ['#FFF3AE', '#FFCF5C'];
const CORAL = ['#FFDDD2', '#FF9A85'];
const VIOLET = ['#EEDCFA', '#C98AEC'];
const SEA = ['#CFF6EA', '#5CCFC4'];

/** Each before a colour that it has not itself. */
const ANIMALS = {
  fox: SKY,
  panda: LEAF,
  owl: SEA,
  octopus: SUN,
  lion: VIOLET,
  koala: SUN,
  frog: CORAL,
  seal: SKY,
  mouse: SEA,
  penguin: CORAL,
  turtle: SUN,
  fish: SEA,
  monkey: LEAF,
  cat: VIOLET,
  dog: SKY,
  parrot: SUN,
};

/**
 * Fixes the drawing at 100 units around the origin, so that the same shapes fill both the 76 and
 * the 128 wide picture.
 */
const VIEW = { x: -50, y: -50, width: 100, height: 100 };
const NOBODY =
  '<g fill="#FFFDF4"><circle cy="-13" r="18"/><path d="M-30 32C-30 2 30 2 30 32Q30 38 24 38H-24Q-30 38 -30 32Z"/></g>';

/**
 * Returns key and picture pairs, ready to be spread into the one list for Object.fromEntries,
 * where a repeated key would replace the earlier picture.
 */
function inTwoSizes(key: string, colours: string[], figure: string): [string, string][] {
  const shapes = plate(0, 0, 100, 100, 25, `fill="${fade(...colours)}"`) + figure;
  return [
    [key, picture(76, 76, shapes, VIEW)],
    [`${key}_big`, picture(128, 128, shapes, VIEW)],
  ];
}

export default Object.fromEntries([
  ...inTwoSizes('default_avatar', ['#E4D9C3', '#CBBB9C'], NOBODY),
  ...Object.entries(ANIMALS).flatMap(([name, colours]) =>
    inTwoSizes(`avatar_${name}`, colours, at({ y: 1 }, thing(name, 86))),
  ),
]);
