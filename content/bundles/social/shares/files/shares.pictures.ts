import { at, fade, picture, plate } from '../../../../kit/draw';
import { drawing, thing } from '../../../../kit/drawing';
import { hero } from '../../../../kit/hero';

const shapes = [
  plate(0, 0, 600, 315, 0, `fill="${fade('#5CC4F5', '#D8F4FF@.55', '#3FA5BC@.56', '#8FE0DA@.76')}"`),
  '<path d="M-300 92Q0 62 300 86V158H-300Z" fill="#FDEBC4"/>',
  at({ x: -180, y: 132, scale: 0.52 }, hero('happy')),
  at({ x: 96, y: -36 }, drawing('logo', 340)),
  at({ x: 220, y: 116 }, thing('shell', 56)),
];

/** Named by occasion, language and number. Without words, one picture serves all of them. */
export default { default_en_1: picture(600, 315, shapes.join('')) };
