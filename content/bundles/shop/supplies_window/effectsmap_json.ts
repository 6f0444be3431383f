/*
 * Ties the sounds of choosing and opening a parcel to their effects.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('supplies_window', {
  'suppliessale.window.box.click': 'parcel_click',
  'suppliessale.window.box.open': 'parcel_open',
});
