import type { Color, Node } from '#engine';
import { convertToGrayScale } from '../shaders/shaderEffects';
import { COLORS } from '../styles/colors';
import { ImageFont } from '../text/ImageFont';
import { LabelTTF } from './LabelTTF';

/** For what cannot be used now: pictures turn grey, and texts take a colour that can still be read. */
export function setOffLook(root: Node, isOff: boolean, textColor: Color = COLORS.COLOR_GRAY!): void {
  if (root instanceof LabelTTF || root instanceof ImageFont) {
    root.setColor(isOff ? textColor : COLORS.WHITE!);
    return;
  }
  convertToGrayScale(root, !isOff);
  for (const child of root.children) setOffLook(child, isOff, textColor);
}
