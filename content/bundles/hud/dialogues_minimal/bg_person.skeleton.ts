/*
 * Puts the round window on one bone, motionless in minimal_idle, and adds the popUps animations
 * for that bone.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { popUps } from '../../../kit/popUp';

export default skeleton<string, string, string>({
  width: 264,
  height: 264,
  bones: { window: {} },
  slots: { window: { bone: 'window', picture: 'round_window_png' } },
  animations: { minimal_idle: { window: { scale: [[0, 1]] } }, ...popUps('window') },
});
