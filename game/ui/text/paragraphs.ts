import { TEXT_ALIGNMENT_CENTER } from '#engine';
import type { FontStyle } from '../styles/fonts';
import { balanceLines } from '../widgets/fitText';
import type { LabelTTF } from '../widgets/LabelTTF';
import { generateOnlyText } from './texts';

/** Centred, wrapped at the width into lines of about one length, and shrunk to the height if one is given. */
export function createBalancedText(text: string, font: FontStyle, width: number, height = 0): LabelTTF {
  const label = generateOnlyText(text, font);
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  label.setDimensions(width, 0);
  if (height) label.fitTo(0, height);
  balanceLines(label);
  return label;
}
