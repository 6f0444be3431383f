/*
 * Gives the window's progress count and the jump their sounds.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('piggy_bank', {
  'piggybank.window.progress': 'treasure_step',
  'piggybank.jump': 'piggy_jump',
});
