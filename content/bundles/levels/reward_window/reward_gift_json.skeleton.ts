import { skeleton } from '../../../../tools/packer/skeleton';
import { unwrap } from '../../../kit/unwrap';

/** For small prizes, which would look lost above a chest full of gold. */
export default skeleton({
  width: 290,
  height: 290,
  bones: { box: { at: [0, -140] }, lid: { parent: 'box', at: [0, 131] } },
  slots: {
    box: { bone: 'box', picture: 'reward_gift_box_png', at: [0, 63] },
    lid: { bone: 'lid', picture: 'reward_gift_lid_png', at: [0, 63] },
  },
  animations: unwrap,
});
