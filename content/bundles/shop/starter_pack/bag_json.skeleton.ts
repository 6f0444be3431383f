/*
 * Stands the bag picture on the starter pack's beach stage.
 */
import { packOnStage } from './packOnStage';

export default packOnStage('bag_png');
