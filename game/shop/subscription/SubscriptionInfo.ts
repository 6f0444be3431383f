import { color } from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Layout } from '../../ui/widgets/Layout';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    SUBSCRIPTION_MAIN_TEXT: FontStyle;
  }
}

/** White, its edge in the dark of the window's violet. */
export const ON_VELVET = { ...ON_ANY_GROUND, name: 'velvet', stroke: { color: color(50, 16, 78), size: 4 } };

addEntries(FONTS, { SUBSCRIPTION_MAIN_TEXT: { size: 40, ...ON_VELVET } });

const STYLE = defineStyles('SubscriptionInfo', { width: 780, margin: 15, padding: { x: 0, y: 10 } });

/** What a subscriber has besides the daily reward. */
export class SubscriptionInfo extends Layout {
  constructor() {
    const { width, ...layout } = STYLE;
    const text = Messages.get('SubscriptionWindow.MainText');
    super([createBalancedText(text, FONTS.SUBSCRIPTION_MAIN_TEXT, width)], {
      ...layout,
      direction: VERTICAL,
    });
  }
}
