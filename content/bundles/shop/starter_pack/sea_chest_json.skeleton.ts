/*
 * Puts the shared picture of the chest on the pack's stage.
 */
import { packOnStage } from './packOnStage';

export default packOnStage('sea_chest_png');
