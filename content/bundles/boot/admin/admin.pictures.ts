import { toolButton } from '../../../kit/toolButtons';

const plus = '<path d="M-14 0H14M0 -14V14" stroke="#1E7A33" stroke-width="6" stroke-linecap="round"/>';

export default { plus_button: toolButton(64, '#DDF5CB', plus) };
