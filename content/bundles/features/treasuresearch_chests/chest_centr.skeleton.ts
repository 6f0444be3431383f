/*
 * Builds the chest skeleton with 2.5, as its pictures are.
 */
import { chest } from '../treasuresearch/skeletons';

export default chest(2.5);
