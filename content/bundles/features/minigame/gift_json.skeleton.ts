import { skeleton } from '../../../../tools/packer/skeleton';
import { unwrap } from '../../../kit/unwrap';
import { box } from './box';

/** The box that the player has picked, as the reward window shows it. */
export default skeleton({
  width: 290,
  height: 290,
  bones: { box: { at: [0, -140], scale: 1.2 }, lid: { parent: 'box', at: [0, 115] } },
  ...box,
  animations: unwrap,
});
