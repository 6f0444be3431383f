/*
 * Stands the crate picture on the same stage as the bag.
 */
import { packOnStage } from './packOnStage';

export default packOnStage('crate_png');
