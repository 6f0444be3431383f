/*
 * Stands the gift picture on the beach stage at fixed heights.
 */
import { stagedPrize } from '../../../kit/prize';
import { STAGE } from './measures';

export default stagedPrize({
  stage: 'beach_png',
  size: STAGE,
  prize: 'noads_gift_png',
  foot: -118,
  rise: 108,
});
