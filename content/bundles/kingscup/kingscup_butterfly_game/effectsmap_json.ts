/*
 * Plays the same butterfly_fly sound when the butterfly opens, flies and closes.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('kingscup_butterfly_game', {
  'kingscup.butterfly.open': 'butterfly_fly',
  'kingscup.butterfly.fly': 'butterfly_fly',
  'kingscup.butterfly.close': 'butterfly_fly',
});
