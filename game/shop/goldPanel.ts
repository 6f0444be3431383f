import { type FrameHandle, type Node, type Size, Sprite } from '#engine';
import { CENTER } from '../scenes/components/alignments';
import { createScale9Sprite, Scale9Rect } from '../ui/images';

/** The ribbon with the title lies over the panel's upper edge. */
export const PANEL_STYLES = { titleMargin: -36 };

/** Behind what subscribers and VIPs read: the map, or the letters of the wheel, would show through the shadow. */
export function createGoldPanel(frame: FrameHandle, light: FrameHandle, { width, height }: Size): Node {
  const panel = createScale9Sprite(frame, Scale9Rect.TwoPixelXY);
  panel.setContentSize(width, height);
  const shine = new Sprite(light);
  shine.setScale(width / shine.width, height / shine.height);
  panel.addChild(shine);
  shine.setAlignment(CENTER);
  return panel;
}
