import { Messages } from '../../bundles/Messages';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Layout } from '../../ui/widgets/Layout';
import { createParagraph } from './subscriptionTexts';

const STYLE = defineStyles('SubscriptionInfo', { width: 780, margin: 15, padding: { x: 0, y: 10 } });

/** What a subscriber has besides the daily reward. */
export class SubscriptionInfo extends Layout {
  constructor() {
    const { width, ...layout } = STYLE;
    const text = Messages.get('SubscriptionWindow.MainText');
    super([createParagraph(text, FONTS.SUBSCRIPTION_MAIN_TEXT, width)], { ...layout, direction: VERTICAL });
  }
}
