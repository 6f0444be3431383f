/*
 * Builds the skeleton that sets the boat before the beach, at the beach's own size.
 */
import { stagedPrize } from '../../../kit/prize';
import { STAGE } from './measures';

export default stagedPrize(
  { stage: 'beach_png', size: STAGE, prize: 'boat_png', foot: -76, rise: 66 },
  'open',
);
