/*
 * Ties the window's show effect to its bundle's sound.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('starter_pack', { 'starter_pack.show': 'starter_pack_effect' });
