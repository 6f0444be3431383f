/*
 * Lets the hero hop. The bone lies 195 down and the picture 195 up, so it stays centred but is
 * squashed from its base.
 */
import { skeleton } from '../../../../tools/packer/skeleton';
import { HOP } from '../../../kit/hop';

export default skeleton({
  width: 290,
  height: 400,
  bones: { hero: { at: [0, -195] } },
  slots: { hero: { bone: 'hero', picture: 'hero_png', at: [0, 195] } },
  animations: { coming_soon: { hero: HOP } },
});
