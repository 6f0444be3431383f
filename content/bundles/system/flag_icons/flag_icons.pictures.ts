/*
 * Draws small flags with rounded corners on a light rim, out of stripes, crosses and a disc laid
 * over each other. flag() clips the shapes it is given to the cloth, so they may run past its
 * edges.
 */
import { picture, plate } from '../../../kit/draw';

const WIDTH = 48;
const HEIGHT = 36;
const WHITE = '#FFFFFF';

function flag(shapes: string): string {
  const cloth = `<clipPath id="cloth">${plate(0, 0, WIDTH, HEIGHT, 8, '')}</clipPath>`;
  // The rim is 6 larger than the cloth both ways, so 3 of it shows on each side. At 54 by 42 it
  // leaves 1 free around it in the picture.
  const rim = plate(0, 0, WIDTH + 6, HEIGHT + 6, 11, 'fill="#FFFDF4"');
  return picture(56, 44, `${cloth}${rim}<g clip-path="url(#cloth)">${shapes}</g>`);
}

/** Each is laid over the rest of the cloth, so that no seam shows between two. */
function stripes(axis: 'x' | 'y', ...colours: string[]): string {
  const length = axis === 'x' ? WIDTH : HEIGHT;
  const bands = colours.map((colour, index) => {
    // Each band is a whole cloth moved along by its share, so the next one must be painted after
    // it. Four colours on y start at 0, 9, 18 and 27; naming the middle one twice, as the Spanish
    // flag does, gives a band 18 high.
    const shift = (length * index) / colours.length;
    return plate(axis === 'x' ? shift : 0, axis === 'y' ? shift : 0, WIDTH, HEIGHT, 0, `fill="${colour}"`);
  });
  return bands.join('');
}

const cross = (path: string, colour: string, width: number) =>
  `<path d="${path}" stroke="${colour}" stroke-width="${width}"/>`;
/**
 * These lines end at 24 and 18, half of WIDTH and HEIGHT, and have to change along with them.
 */
const SALTIRE = 'M-24 -18L24 18M24 -18L-24 18';
const UPRIGHT = 'M-24 0H24M0 -18V18';

/**
 * In the English flag the order of the crosses counts: the red 7 over the white 12 leaves a white
 * edge of 2.5 on either side.
 */
export default {
  en_flag_icon: flag(
    stripes('x', '#24479E') +
      cross(SALTIRE, WHITE, 7) +
      cross(SALTIRE, '#D9303E', 2.5) +
      cross(UPRIGHT, WHITE, 12) +
      cross(UPRIGHT, '#D9303E', 7),
  ),
  fr_flag_icon: flag(stripes('x', '#24479E', WHITE, '#E8404A')),
  ru_flag_icon: flag(stripes('y', '#EEF1F5', '#2456B8', '#D9303E')),
  de_flag_icon: flag(stripes('y', '#2B2420', '#DD2F2F', '#FFCE2E')),
  es_flag_icon: flag(stripes('y', '#C9282F', '#FFC72E', '#FFC72E', '#C9282F')),
  it_flag_icon: flag(stripes('x', '#1E9650', WHITE, '#D9303E')),
  ja_flag_icon: flag(`${stripes('x', '#EEF1F5')}<circle r="10.5" fill="#CF2440"/>`),
  nl_flag_icon: flag(stripes('y', '#C42B36', WHITE, '#24479E')),
};
