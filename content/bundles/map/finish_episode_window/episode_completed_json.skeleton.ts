/*
 * Stages the episode's prize on the beach at the shared size.
 */
import { stagedPrize } from '../../../kit/prize';
import { STAGE } from './measures';

export default stagedPrize({
  stage: 'beach_png',
  size: STAGE,
  prize: 'episode_prize_png',
  foot: -148,
  rise: 162,
});
