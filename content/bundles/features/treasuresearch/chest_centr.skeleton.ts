/*
 * Calls the shared chest builder on loading and exports its result.
 */
import { chest } from './skeletons';

export default chest('big_chest', 2.5);
