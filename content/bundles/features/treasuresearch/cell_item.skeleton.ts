/*
 * Exports the float whose swim and fade `cell.ts` plays and times.
 */
import { swimmingFloat } from './skeletons';

export default swimmingFloat();
