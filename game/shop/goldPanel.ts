import { type FrameHandle, type Node, type Size, Sprite } from '#engine';
import { CENTER } from '../scenes/components/alignments';
import { createScale9Sprite, Scale9Rect } from '../ui/images';
import { createBox } from '../ui/layout/fitting';

/** The ribbon with the title lies over the panel's upper edge. */
export const PANEL_STYLES = { titleMargin: -36 };

/**
 * Behind what subscribers and VIPs read: the map, or the letters of the wheel, would show through the shadow. Another
 * maker's art may do without.
 */
export function createGoldPanel(
  frame: FrameHandle | undefined,
  light: FrameHandle | undefined,
  { width, height }: Size,
): Node {
  const panel = frame ? createScale9Sprite(frame, Scale9Rect.TwoPixelXY) : createBox(0, 0);
  panel.setContentSize(width, height);
  if (!light) return panel;
  const shine = new Sprite(light);
  shine.setScale(width / shine.width, height / shine.height);
  panel.addChild(shine);
  shine.setAlignment(CENTER);
  return panel;
}
