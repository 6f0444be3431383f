/*
 * Makes the buy button's flash; unlockButton plays it as 'animation'.
 */
import { flash } from './flash';

export default flash('animation', [300, 100]);
