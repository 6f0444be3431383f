/*
 * Exports the pulsing light with its turning star, a half-second animation.
 */
import { explosion } from './skeletons';

export default explosion();
