/*
 * Makes a goal's flash; showGoalLight plays it as 'multiple'.
 */
import { flash } from './flash';

export default flash('multiple', [60, 60]);
