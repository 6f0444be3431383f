/*
 * Maps the effect names of the feature to sounds, one of them with a haptic pattern. Cells fire
 * the `float` and `lily` effects by these exact strings, so a key renamed here must be renamed
 * there too.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('treasuresearch', {
  'feature.treasuresearch.open': [{ sound: 'net_throw', throttle: 0 }, 10],
  'tsearch.open': 'treasure_step',
  'feature.treasuresearch.peck': ['bird_peck', { haptic: { pattern: [15, 60, 15] } }],
  'feature.treasuresearch.float': 'water_lily',
  'feature.treasuresearch.lily': 'water_lily',
  'feature.treasuresearch.found': ['treasure_found', 20],
  'feature.treasuresearch.target': 'treasure_found',
  'feature.treasuresearch.explosion': 'treasure_burst',
  'feature.treasuresearch.lock.open': 'lock_open',
  'feature.treasuresearch.reward': 'treasure_burst',
  'feature.treasuresearch.progress': 'treasure_step',
});
