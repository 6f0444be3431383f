import { skeleton } from '../../../../tools/packer/skeleton';
import { stageSlots } from '../../../kit/stage';
import { STAGE } from './measures';

/** Where the boxes stand and are shuffled. */
export default skeleton({
  ...STAGE,
  bones: { beach: {} },
  slots: stageSlots('beach', 'beach_png', STAGE.width),
  animations: { animation: {} },
});
