import { TEXT_ALIGNMENT_CENTER } from '#engine';
import type { FontStyle } from '../styles/fonts';
import { balanceLines } from '../widgets/fitText';
import type { LabelTTF } from '../widgets/LabelTTF';
import { generateOnlyText } from './texts';

/** Centred, wrapped at the width, and shrunk to the height if one is given. */
export function createWrappedText(text: string, font: FontStyle, width: number, height = 0): LabelTTF {
  const label = generateOnlyText(text, font);
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  label.setDimensions(width, 0);
  if (height) label.fitTo(0, height);
  return label;
}

/** The same in lines of about one length. */
export function createBalancedText(text: string, font: FontStyle, width: number, height?: number): LabelTTF {
  const label = createWrappedText(text, font, width, height);
  balanceLines(label);
  return label;
}
