import type { Color, Node } from '#engine';
import { convertToGrayScale } from '../shaders/shaderEffects';
import { COLORS } from '../styles/colors';
import { ImageFont } from '../text/ImageFont';
import { LabelTTF } from './LabelTTF';

/**
 * For what cannot be used now: pictures turn grey, and texts take a colour that can still be read. `textColor` is for a
 * pale ground: it is as dark as a text's stroke, and the two would run together.
 */
export function setOffLook(root: Node, isOff: boolean, textColor?: Color): void {
  if (root instanceof LabelTTF || root instanceof ImageFont) {
    root.setColor(isOff ? (textColor ?? COLORS.COLOR_GRAY!) : COLORS.WHITE!);
    if (root instanceof LabelTTF) root.setStrokeVisible(!(isOff && textColor));
    return;
  }
  convertToGrayScale(root, !isOff);
  for (const child of root.children) setOffLook(child, isOff, textColor);
}
