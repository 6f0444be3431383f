/*
 * Ties the effect fired at a lot's hand-over to its sound.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('chain_sale', { 'chain_sale.lot.open': 'chain_sale_open_effect' });
