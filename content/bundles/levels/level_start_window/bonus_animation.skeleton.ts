/*
 * Stages the chest on the golden beach at the shared size.
 */
import { stagedPrize } from '../../../kit/prize';
import { STAGE } from './measures';

export default stagedPrize({
  stage: 'golden_beach_png',
  size: STAGE,
  prize: 'chest_png',
  foot: -140,
  rise: 144,
});
