/*
 * Stages the hard level's sign on the dusky beach likewise.
 */
import { stagedPrize } from '../../../kit/prize';
import { STAGE } from './measures';

export default stagedPrize({
  stage: 'dusk_beach_png',
  size: STAGE,
  prize: 'hard_sign_png',
  foot: -140,
  rise: 148,
});
