/*
 * Draws two buttons, purple for on and lagoon for off, and hands them out under the names of
 * several tab sets, so a change to either shows in all of these.
 */
import { button } from '../../../kit/slab';

const on = button(110, 100, 'purple', { radius: 26 });
const off = button(110, 100, 'lagoon', { radius: 26 });

const pairs = ['tab', 'vertical_tab', 'custom_tab', 'unit_shop_tab', 'bottom_tab', 'top_tab'].flatMap(
  (name) => [
    [`${name}_on`, on],
    [`${name}_off`, off],
  ],
);

export default {
  ...Object.fromEntries(pairs),
  shop_tab_on_first: on,
  shop_tab_on_last: on,
  shop_tab_off_first: off,
  shop_tab_off_last: off,
};
