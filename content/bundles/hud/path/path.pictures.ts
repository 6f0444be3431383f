import { picture, plate } from '../../../kit/draw';

/**
 * One piece of the stroke between letters, tinted by the game. Its round ends meet in the joints. The clear unit all
 * round keeps the edges of a turned piece smooth.
 */
export default { line_png: picture(29, 19, plate(0, 0, 27, 17, 8.5, 'fill="#FFFFFF"')) };
