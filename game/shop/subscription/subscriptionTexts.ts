import { color, TEXT_ALIGNMENT_CENTER } from '#engine';
import { addEntries } from '../../core/addEntry';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SUBSCRIPTION_PRIZE_SUBTITLE: FontStyle;
    SUBSCRIPTION_MAIN_TEXT: FontStyle;
    SUBSCRIPTION_BUTTON_TITLE: FontStyle;
  }
}

addEntries(FONTS, {
  SUBSCRIPTION_PRIZE_SUBTITLE: { size: 48, ...ON_ANY_GROUND },
  SUBSCRIPTION_MAIN_TEXT: { size: 40, ...ON_ANY_GROUND },
  // It tells what will be charged, so it must be readable in a window that has shrunk to a phone.
  SUBSCRIPTION_BUTTON_TITLE: { size: 30, color: color(253, 235, 196) },
});

export function createParagraph(text: string, font: FontStyle, width: number): LabelTTF {
  const label = generateOnlyText(text, font);
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  label.setDimensions(width, 0);
  return label;
}
