/*
 * Exports the five-skinned chest at scale 1, 110 by 100 units.
 */
import { chest } from './skeletons';

export default chest(1);
