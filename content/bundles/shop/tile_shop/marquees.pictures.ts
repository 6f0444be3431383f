/*
 * Draws two awnings that differ in colour alone, each from scalloped stripes with a wooden bar
 * over their tops.
 */
import { CANDY, type Candy, IVORY } from '../../../kit/colours';
import { fade, picture, plate } from '../../../kit/draw';

const STRIPES = 7;
const STRIPE = 44;

/** The striped awning of a market stall. */
function marquee(colour: Candy): string {
  const stripes = Array.from({ length: STRIPES }, (_, index) => {
    const { face, lip } = index % 2 ? IVORY : colour;
    // Seven stripes of 44 make 308, from -154 to 154, so the bar of 320 covers their upper ends.
    const outline = `M${(index - STRIPES / 2) * STRIPE} -32h${STRIPE}v42a22 22 0 0 1 -${STRIPE} 0Z`;
    return `<path d="${outline}" transform="translate(0 5)" fill="${lip}"/><path d="${outline}" fill="${fade(...face)}"/>`;
  });
  return picture(324, 80, stripes.join('') + plate(0, -32, 320, 14, 7, `fill="${fade(...CANDY.wood.face)}"`));
}

export default { marquise_png: marquee(CANDY.red), prem_marquise_png: marquee(CANDY.purple) };
