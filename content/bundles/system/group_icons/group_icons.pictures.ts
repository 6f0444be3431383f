import { button } from '../../../kit/slab';

const heart =
  '<path d="M0 17C-30 -2 -17 -25 0 -10C17 -25 30 -2 0 17Z" fill="#FFFFFF" stroke="#FFFFFF" stroke-width="4" stroke-linejoin="round"/>';

export default {
  // The community of every platform that has no icon of its own here.
  facebook_icon: button(96, 96, 'blue', { radius: 60, sign: heart }),
};
